/** A letter that a server with mail would send. */
export interface Mail {
  to: string;
  kind: 'verify' | 'reset' | 'address_changed';
  /** Where its link leads. */
  path?: string;
}
