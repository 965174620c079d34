/** The music service's sign, in the colour of the text. */
export const SpotifyIcon = ({ size = 14 }: { size?: number }) => (
  <svg
    width={size}
    height={size}
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth={2}
    strokeLinecap="round"
    aria-hidden
    className="flex-none"
  >
    <circle cx="12" cy="12" r="10" />
    <path d="M7 9.2c3.6-1 7.4-.7 10.4 1M7.6 12.6c2.9-.8 5.9-.5 8.4.9M8.2 15.9c2.2-.6 4.4-.4 6.4.7" />
  </svg>
);
