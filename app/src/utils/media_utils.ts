/**
 * Judges by the ending alone, in either case; "clip.mov" fails.
 */
export const isVideo = (path: string) => /\.(mp4|avi|wmv|rmvb|mpg|mpeg|3gp)$/i.test(path)
