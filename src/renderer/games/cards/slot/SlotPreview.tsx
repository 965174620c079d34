import { SLOT_WILD } from '../../../../domain/games/slot.ts';
import './preview.css';
import { SLOT_SYMBOL_IMAGES } from './symbol-art.ts';
import { SEVEN } from './symbols.ts';

/** Its picture in the picker. */
export const SlotPreview = () => (
  <span className="slot-preview">
    {[SEVEN, SLOT_WILD, SEVEN].map((sym, place) => (
      <span key={place}>
        <img src={SLOT_SYMBOL_IMAGES[sym]} width={40} height={40} alt="" />
      </span>
    ))}
  </span>
);
