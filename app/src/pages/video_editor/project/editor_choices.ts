/**
 * What users choose in the editor's panels. Clips and sounds are named by their asset ids, since
 * the messages of a project are replaced whenever it changes.
 */

/** The volume of a clip's own sound. */
export interface VideoVolumeBean {
  readonly assetId: bigint
  /** Whether it applies to all clips. */
  readonly isAll: boolean
  /** The volume, as a factor: 1 is that of the file. */
  readonly volume: number
}

export interface VideoNoiseBean {
  readonly assetId: bigint
  readonly isAll: boolean
  /** Whether noise is reduced. */
  readonly enable: boolean
}

export interface AudioChangerBean {
  readonly assetId: bigint
  readonly isAll: boolean
  /** An AudioChangerType; 0 for the original voice. */
  readonly changerId: number
}

export interface AudioVoiceSpeedBean {
  readonly assetId: bigint
  readonly volumeSpeed: number
}

/** The volume of music, a sound effect or a recording. */
export interface AudioVolumeBean {
  readonly assetId: bigint
  readonly volumeValue: number
}

/** The speed of all clips, and its effect on their voices. */
export interface VoiceModeBean {
  readonly volumeSpeed: number
  /** Whether the pitch follows the speed. */
  readonly isPitchOn: boolean
}
