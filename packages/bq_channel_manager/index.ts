export { BaseEventChannel, BaseMethodChannel } from '#packages/bq_channel_manager/channels.ts'
