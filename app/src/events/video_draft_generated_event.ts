/** A draft was saved or deleted. */
export class VideoDraftGeneratedEvent {}
