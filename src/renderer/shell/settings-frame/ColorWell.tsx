import { useState } from 'react';
import { translate } from '../../core/translate.ts';
import { TextInput } from '../kit/index.ts';
import { hexToRgb } from '../theme/index.ts';
import './settings-frame.css';

interface ColorWellProps {
  value: string | null;
  /** Gets "#RRGGBB" in capitals. */
  onChange(color: string): void;
}

const DEFAULT = '#ff7a4d';

/** Any colour, picked or typed. `ColorDiscs` beside it have some at hand. */
export function ColorWell({ value, onChange }: ColorWellProps) {
  // What was typed belongs to the colour that it changes: with another one it's gone.
  const [edit, setEdit] = useState({ of: value, text: value ?? '' });
  const text = edit.of === value ? edit.text : (value ?? '');

  const type = (typed: string) => {
    const next = `#${typed.trim().replace(/^#/, '')}`;
    setEdit({ of: value, text: next });
    if (/^#[0-9a-f]{6}$/i.test(next)) onChange(next.toUpperCase());
  };

  return (
    <div className="color-well">
      <label style={{ background: value ?? undefined }}>
        <input
          type="color"
          aria-label={translate('Özel renk seç')}
          value={value && hexToRgb(value) ? value.toLowerCase() : DEFAULT}
          onChange={(event) => onChange(event.target.value.toUpperCase())}
        />
      </label>
      <TextInput
        aria-label={translate('Özel renk (#RRGGBB)')}
        placeholder="#RRGGBB"
        maxLength={7}
        spellCheck={false}
        autoComplete="off"
        className="small uppercase"
        value={text}
        onChange={(event) => type(event.target.value)}
        onBlur={() => setEdit({ of: value, text: value ?? '' })}
      />
    </div>
  );
}
