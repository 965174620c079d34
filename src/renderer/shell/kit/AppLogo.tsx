/** The mark, in the colour of the text around it. */
export const AppLogo = ({ size = 28, className }: { size?: number; className?: string }) => (
  <svg
    className={className}
    width={size}
    height={size}
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth="3"
    strokeLinecap="round"
    strokeLinejoin="round"
    aria-hidden
  >
    <path d="M11.6 2.6c.2 4.2-7.1 6-7.1 11.7a7.5 7.5 0 0 0 15 0c0-2.7-1.3-4.8-3.1-6.7" />
    <circle cx="12" cy="14.3" r="3.1" fill="currentColor" stroke="none" />
  </svg>
);
