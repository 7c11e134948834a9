export {
  BaseEventChannel,
  BaseMethodChannel,
  type NamedCalls,
} from '#packages/bq_channel_manager/channels.ts'
