/** The base of the app's bridges to its host: channels with handlers under fixed names. */

export { BaseEventChannel, BaseMethodChannel } from '#packages/bq_channel_manager/channels.ts'
