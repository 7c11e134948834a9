/** A draft has been stored, or the one of this project has been deleted. */
export class VideoDraftGeneratedEvent {
  constructor(readonly deletedId?: bigint) {}
}
