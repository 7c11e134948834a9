/**
 * What users choose in the editor's panels. Clips and sounds are named by their asset ids, since
 * the messages of a project are replaced whenever it changes.
 */

/** Of a clip's own sound. */
export interface VideoVolumeBean {
  readonly assetId: bigint
  /** For all clips. */
  readonly isAll: boolean
  /** 1 is the volume of the file. */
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
  /** An AudioChangerType; 0 for the speaker's own voice. */
  readonly changerId: number
}

export interface AudioVoiceSpeedBean {
  readonly assetId: bigint
  readonly volumeSpeed: number
}

/** Music, a sound effect or a recording. */
export interface AudioVolumeBean {
  readonly assetId: bigint
  readonly volumeValue: number
}

/** For all clips. */
export interface VoiceModeBean {
  readonly volumeSpeed: number
  /** Whether the pitch follows the speed. */
  readonly isPitchOn: boolean
}
