import { Copy } from 'lucide-react';
import { useState } from 'react';
import { translate } from '../../core/translate.ts';
import { copyWithToast, IconButton } from '../../shell/kit/index.ts';
import { useHighlightedCode } from './highlight.ts';

interface CodeBlockProps {
  /** As it was written after the fence. */
  language: string | undefined;
  code: string;
}

export function CodeBlock({ language, code }: CodeBlockProps) {
  const markup = useHighlightedCode(code, language);
  const name = language && `language-${language}`;
  // The tools come with the first visit: a message can hold hundreds of blocks.
  const [wasVisited, setVisited] = useState(false);
  const visit = () => setVisited(true);
  return (
    <div translate="no" className="code-block" onPointerEnter={visit} onFocus={visit}>
      {/* The keyboard scrolls it, and finds the tools behind it. */}
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex */}
      <pre tabIndex={0}>
        {markup === undefined ? (
          <code className={name}>{code}</code>
        ) : (
          // The type tells that the highlighter wrote it.
          // oxlint-disable-next-line react/no-danger
          <code className={name} dangerouslySetInnerHTML={{ __html: markup }} />
        )}
      </pre>
      {wasVisited && (
        <div className="code-tools">
          {language}
          <IconButton
            label={translate('Kodu kopyala')}
            onClick={() => void copyWithToast(code, translate('Kod kopyalandı'))}
          >
            <Copy size={16} aria-hidden />
          </IconButton>
        </div>
      )}
    </div>
  );
}
