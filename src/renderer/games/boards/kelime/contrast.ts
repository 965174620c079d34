import { useState } from 'react';
import { readLocalText, writeLocalText } from '../../../core/stores/local-data.ts';

const KEY = 'korva.kelime.contrast';

/** Orange and blue in place of green and yellow, for who can't tell these apart. */
export function useKelimeContrast(): [isOn: boolean, toggle: () => void] {
  const [isOn, setOn] = useState(() => readLocalText(KEY) === '1');
  const toggle = () => {
    setOn(!isOn);
    writeLocalText(KEY, isOn ? '0' : '1');
  };
  return [isOn, toggle];
}
