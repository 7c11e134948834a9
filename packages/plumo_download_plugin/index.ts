export { downloadChannelApi } from '#packages/plumo_download_plugin/download_resource.ts'
