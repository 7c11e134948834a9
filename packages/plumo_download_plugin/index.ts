/** Downloads of single resource files through the host. */

export { downloadChannelApi } from '#packages/plumo_download_plugin/download_resource.ts'
