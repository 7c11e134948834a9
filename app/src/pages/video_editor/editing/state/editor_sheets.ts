/** The sheets below the timeline, in three tiers, and the panels that open over them. */

export enum SecondBottomSheetType {
  None,
  Cut,
  Music,
  Text,
  Filter,
}

export enum ThirdBottomSheetType {
  None,
  Music,
  MusicEffect,
  Record,
  Text,
  Filter,
  Cut,
}

export enum FourthBottomSheetType {
  None,
  Cut,
}

export enum BottomDialogType {
  None,
  Music,
  MusicVolume,
  Effect,
  EffectVolume,
  Record,
  Speed,
  Transition,
  Sort,
  Filter,
  VideoEffect,
}
