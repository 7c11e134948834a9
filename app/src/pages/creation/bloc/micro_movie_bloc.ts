/** Uploads photos and clips, and has the server make films of them. */
export class MicroMovieBloc {}
