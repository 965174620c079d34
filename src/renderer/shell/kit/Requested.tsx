import { Fragment, type ReactNode, useState } from 'react';

interface RequestedProps<Request> {
  /** What a store holds, and null when nothing is asked for. */
  request: Request | null;
  children(request: Request, open: boolean): ReactNode;
}

/** A dialog for each request, begun anew. One that was closed stays until the next, so that it can fade away. */
export function Requested<Request>({ request, children }: RequestedProps<Request>) {
  const [last, setLast] = useState({ request, open: request !== null, count: 0 });
  if (request !== (last.open ? last.request : null)) {
    const isOpen = request !== null;
    setLast({
      request: isOpen ? request : last.request,
      open: isOpen,
      count: isOpen ? last.count + 1 : last.count,
    });
  }
  return last.request === null ? null : (
    <Fragment key={last.count}>{children(last.request, last.open)}</Fragment>
  );
}
