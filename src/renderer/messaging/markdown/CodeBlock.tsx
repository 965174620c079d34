import { Copy } from 'lucide-react';
import { translate } from '../../core/translate.ts';
import { copyWithToast, IconButton } from '../../shell/kit/index.ts';
import { useHighlightedCode } from './highlight.ts';

export interface CodeBlockProps {
  /** As it was written after the fence. */
  language: string | undefined;
  code: string;
}

export function CodeBlock({ language, code }: CodeBlockProps) {
  const markup = useHighlightedCode(code, language);
  const name = language && `language-${language}`;
  return (
    <div className="code-block">
      <pre>
        {markup === undefined ? (
          <code className={name}>{code}</code>
        ) : (
          // The type tells that the highlighter wrote it.
          // oxlint-disable-next-line react/no-danger
          <code className={name} dangerouslySetInnerHTML={{ __html: markup }} />
        )}
      </pre>
      <div className="code-tools">
        {language}
        <IconButton
          label={translate('Kodu kopyala')}
          onClick={() => void copyWithToast(code, translate('Kod kopyalandı'))}
        >
          <Copy size={16} aria-hidden />
        </IconButton>
      </div>
    </div>
  );
}
