import { type ComponentProps, useImperativeHandle, useLayoutEffect, useRef } from 'react';

/** Ctrl+Z takes back what was written in one go, not letter by letter. */
export function BareTextArea({ ref, ...rest }: ComponentProps<'textarea'>) {
  const field = useRef<HTMLTextAreaElement>(null);
  useImperativeHandle(ref, () => field.current!);
  useLayoutEffect(() => {
    // React notes each text as the field's first one too. That changes its nodes, and Chromium then begins a new step.
    const element = field.current!;
    Object.defineProperty(element, 'defaultValue', { get: () => element.value, set() {} });
  }, []);
  return <textarea {...rest} ref={field} />;
}
