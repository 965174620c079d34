/*
 * Draws a small fixed picture as inline SVG, without props or state: a tilted strip of four
 * squares in the colours of groups 4 to 7, with two dice laid over its right end. The dice come
 * last because SVG paints later elements on top.
 */
import { EMLAK_GROUPS } from './names.ts';

/**
 * A house 8 wide. A square with place + 1 of them starts its row at 8.5 - 4 * place, which keeps
 * the row centred on the square's middle at 12.5: two houses start at 4.5 and 12.5 and end at
 * 20.5. The fourth square has one larger building instead.
 */
const HOUSE = 'M0 6l4-4 4 4v5H0z';

/** Its picture in the picker: four squares of the board and the dice. */
export const EmlakPreview = () => (
  <svg width={140} height={90} viewBox="0 0 140 90" aria-hidden>
    <g transform="matrix(.985 -.13 .09 .82 4 24)">
      <path d="M0 0h112v52H0z" fill="#caa96c" />
      {[4, 5, 6, 7].map((group, place) => (
        <g key={group} transform={`translate(${3 + 27 * place} 3)`}>
          <path d="M0 0h25v46H0z" fill="#fbf4e2" />
          <path d="M0 0h25v13H0z" fill={EMLAK_GROUPS[group]!.color} />
          <path d="M5 21h15M5 26h10" stroke="#8c7f66" strokeWidth={2} />
          {place < 3 ? (
            Array.from({ length: place + 1 }, (_, house) => (
              <path
                key={house}
                d={HOUSE}
                fill="#2f9d62"
                stroke="#14532f"
                strokeWidth={0.8}
                transform={`translate(${8.5 - 4 * place + 8 * house} 0)`}
              />
            ))
          ) : (
            <path d="M6 7l6-5 7 5v6H6z" fill="#d8343e" stroke="#7a1218" strokeWidth={0.8} />
          )}
        </g>
      ))}
    </g>
    <g fontWeight={800} fontSize={13} textAnchor="middle" fill="#221a12">
      {[
        [5, 'translate(104 68) rotate(-7)'],
        [3, 'translate(127 72) rotate(9)'],
      ].map(([value, place]) => (
        <g key={value} transform={String(place)}>
          <rect x={-10} y={-10} width={20} height={20} rx={5} fill="#fff" />
          <text y={4.7}>{value}</text>
        </g>
      ))}
    </g>
  </svg>
);
