/*
 * Shows two overlapping tilted cards and a small chip pile as a still picture. It is hidden from
 * screen readers and needs no game state.
 */
import { PlayingCard } from '../../kit/playing-cards/index.ts';
import { FlightChips } from './ChipFlights.tsx';
import './poker.css';

const ACE = { left: 18, top: 14, rotate: '-10deg' };
const KING = { left: 46, top: 12, rotate: '8deg' };

export const PokerPreview = () => (
  <div className="poker-preview" aria-hidden>
    <PlayingCard code="As" width={44} style={ACE} />
    <PlayingCard code="Ks" width={44} style={KING} />
    <FlightChips amount={1610} size={26} />
  </div>
);
