/** The files picked for a film have become too large. */
export class MicroMovieSelectedMaxSizeWarning {
  constructor(readonly showWarning: boolean) {}
}
