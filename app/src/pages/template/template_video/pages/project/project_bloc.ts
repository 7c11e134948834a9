/** The template that the user is making a video from. */
export class ProjectBLoC {}
