/** Said of a song that can be neither heard nor added. */
export const kLoadingFailed = '歌曲加载失败了，请点击重新加载'
