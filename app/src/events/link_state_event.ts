/** The phone has lost its network or has found one. */
export class LinkStateEvent {
  constructor(readonly connected: boolean) {}
}
