import { type CSSProperties, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import type { VoiceOccupant } from '../../core/store/index.ts';
import { StreamViewer } from '../viewer/StreamViewer.tsx';
import './voice-view.css';

interface StreamGridProps {
  /** The primary one first. */
  ids: readonly Id[];
  occupants: readonly VoiceOccupant[];
}

/** The streams that I watch, as large as they fit beside each other. */
export function StreamGrid({ ids, occupants }: StreamGridProps) {
  const count = ids.length;
  return (
    <div className="fitted-cells" style={{ '--count': count } as CSSProperties}>
      {useLastingPlaces(ids).map((id) => (
        <div key={id} className="cell">
          <StreamViewer identity={id} occupants={occupants} primary={id === ids[0]} multi={count > 1} />
        </div>
      ))}
    </div>
  );
}

/** Whichever becomes the primary one, all stay where they are: it is pressed at that moment. */
function useLastingPlaces(ids: readonly Id[]): readonly Id[] {
  const [before, setPlaces] = useState(ids);
  const places = [...new Set([...before, ...ids])].filter((id) => ids.includes(id));
  if (places.join() !== before.join()) setPlaces(places);
  return places;
}
