/** The message for a song that can be neither played nor added. */
export const kLoadingFailed = '歌曲加载失败了，请点击重新加载'
