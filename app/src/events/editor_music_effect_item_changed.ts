/** The sound effects of another category are there. */
export class EditorMusicEffectItemChanged {}
