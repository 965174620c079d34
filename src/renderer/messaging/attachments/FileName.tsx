import './attachments.css';

/** However long a name is, its ending stays in view: it says what the file is. */
export function FileName({ name }: { name: string }) {
  const ending = /\.[^.]{1,16}$/.exec(name)?.[0] ?? '';
  return (
    <span className="file-name">
      <span>{name.slice(0, name.length - ending.length)}</span>
      {ending}
    </span>
  );
}
