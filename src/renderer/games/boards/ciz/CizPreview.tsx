/** Its picture in the picker: a drawing, and what is known of the word. */
export const CizPreview = () => (
  <svg width="120" height="84" viewBox="0 0 120 84" aria-hidden>
    <g transform="rotate(-4 60 42)">
      <rect x="8" y="6" width="104" height="72" rx="6" fill="#fffdf7" />
      <g fill="none" strokeLinecap="round" strokeLinejoin="round" strokeWidth="2.6">
        <path d="M92 20a6 6 0 1 0 .1 0M92 9v4M104 20h-4M100 12l-3 3M84 12l3 3" stroke="#fb8c00" />
        <path d="M26 38l20-16 21 16" stroke="#e53935" />
        <path d="M31 36v22h31V36" stroke="#1d1d1f" />
        <path d="M43 58V46h8v12" stroke="#6d4c41" />
        <path d="M16 59c8-2 14 1 22 0s20-2 30 0 20 1 32-1" stroke="#43a047" />
      </g>
    </g>
    <g transform="translate(60 74)">
      <rect x="-31" y="-9" width="62" height="18" rx="9" fill="#15161b" />
      <text y="4" textAnchor="middle" fontSize="11" fontWeight="700" letterSpacing="2" fill="#fff">
        _ _ A _
      </text>
    </g>
  </svg>
);
