/** A draft has been stored or, with `deletedId`, the draft of that project has been deleted. */
export class VideoDraftGeneratedEvent {
  constructor(readonly deletedId?: bigint) {}
}
