/*
 * Shows the tool buttons with three stacked tiers of sheets, all driven by numeric sheet types in
 * the editor state. A tap on a tool logs the click and stores a type; the changed state renders
 * the component again, and lookup tables turn each type into the component to mount. The type 0
 * means that a tier is closed, and then a remembered type from the state picks its sheet instead.
 * What lies under an open tier is inert, and an open panel makes the whole area inert.
 */
import { type ComponentType, useLayoutEffect, useRef } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { openPanelOf } from '#app/pages/video_editor/editing/panels.ts'
import { updateActionSheetType } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import {
  BottomDialogType,
  FourthBottomSheetType,
  SecondBottomSheetType,
  ThirdBottomSheetType,
} from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { VideoEditorCutSheet } from '#app/pages/video_editor/panels/clip/video_editor_cut_sheet.tsx'
import { VideoEditorCutThirdSheet } from '#app/pages/video_editor/panels/clip/video_editor_cut_third_sheet.tsx'
import { VideoEditorFilterSheet } from '#app/pages/video_editor/panels/filter/video_editor_filter_sheet.tsx'
import { MusicEditorActionSheet } from '#app/pages/video_editor/panels/sound/music_editor_action_sheet.tsx'
import { VideoEditorMusicSheet } from '#app/pages/video_editor/panels/sound/video_editor_music_sheet.tsx'
import { EffectEditorActionSheet } from '#app/pages/video_editor/panels/video_effect/effect_editor_action_sheet.tsx'
import { TextEditorActionSheet } from '#app/pages/video_editor/text/text_editor_action_sheet.tsx'
import { VideoEditorTextSheet } from '#app/pages/video_editor/text/video_editor_text_sheet.tsx'
import styles from '#app/pages/video_editor/video_editor_page_bottom_actions.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { useFocusVisit } from '#toolkit/focus_visit.ts'
import { ignoreTaps } from '#toolkit/tap_guard.ts'

/**
 * Each name serves as React key and as accessible label, so the names must stay distinct. Each
 * sheet needs an entry in secondSheets, or its tool would open an empty tier.
 */
const tools = [
  {
    sheet: SecondBottomSheetType.Cut,
    name: '剪辑',
    icon: 'video_editor_cut',
    log: LogConstant.kActionClickVideoEditSplit,
  },
  {
    sheet: SecondBottomSheetType.Music,
    name: '音频',
    icon: 'video_editor_music',
    log: LogConstant.kActionClickVideoEditMusic,
  },
  {
    sheet: SecondBottomSheetType.Text,
    name: '文字',
    icon: 'video_editor_word',
    log: LogConstant.kActionClickVideoEditWord,
  },
  {
    sheet: SecondBottomSheetType.Filter,
    name: '滤镜',
    icon: 'video_editor_effect',
    log: LogConstant.kActionClickVideoEditBeauty,
  },
]

const secondSheets: Sheets<SecondBottomSheetType> = {
  [SecondBottomSheetType.Cut]: VideoEditorCutSheet,
  [SecondBottomSheetType.Music]: VideoEditorMusicSheet,
  [SecondBottomSheetType.Text]: VideoEditorTextSheet,
  [SecondBottomSheetType.Filter]: VideoEditorFilterSheet,
}

/**
 * Three types share MusicEditorActionSheet. A change from Music to Record thus renders the same
 * component in the same place, and React keeps its instance and local state instead of mounting a
 * new one.
 */
const thirdSheets: Sheets<ThirdBottomSheetType> = {
  [ThirdBottomSheetType.Music]: MusicEditorActionSheet,
  [ThirdBottomSheetType.MusicEffect]: MusicEditorActionSheet,
  [ThirdBottomSheetType.Record]: MusicEditorActionSheet,
  [ThirdBottomSheetType.Text]: TextEditorActionSheet,
  [ThirdBottomSheetType.Filter]: EffectEditorActionSheet,
}

const fourthSheets: Sheets<FourthBottomSheetType> = {
  [FourthBottomSheetType.Cut]: VideoEditorCutThirdSheet,
}

/** The row of the editor's tools. Open sheets cover it, each tier the one before. */
export function VideoEditorPageBottomActions() {
  // The last types are needed for closing: when second falls to 0 while lastSecond still holds
  // Music, second || last.lastSecond keeps yielding Music, so the sheet stays mounted although its
  // tier is no longer open.
  const { second, third, fourth, hasPanel, ...last } = useEditorView(
    'VideoEditorPageBottomActions',
    ({ videoPageState: state }) => ({
      second: state.showActionSheetType,
      third: state.showThirdActionSheetType,
      fourth: state.showFourthActionSheetType,
      hasPanel: openPanelOf(state) !== BottomDialogType.None,
      lastSecond: state.fromHistorySheet,
      lastThird: state.fromThirdHistorySheet,
      lastFourth: state.fromFourthHistorySheet,
    }),
  )
  const place = useRef<HTMLDivElement>(null)
  // A finger that has selected a clip and is on its way to a tool must not delete the clip.
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever another sheet comes there
  useLayoutEffect(() => {
    // The selection is read from the store when a sheet type changes, not subscribed to, so
    // selecting a clip does not by itself start the ignoring of taps. As a layout effect this runs
    // before the browser paints the new sheet.
    if (videoEditorPageState().selectedKey) ignoreTaps(place.current)
  }, [second, third, fourth])
  // Inert elements stay visible but take neither taps nor focus. A tier is covered by the later
  // ones only: with second and third open and fourth at 0, the tools and the second tier are inert
  // and the third one can be used.
  return (
    <div ref={place} className={styles.place} inert={hasPanel}>
      <nav className={styles.tools} inert={Boolean(second || third || fourth)}>
        {tools.map(({ sheet, name, icon, log }) => (
          <button
            type="button"
            key={name}
            aria-label={name}
            onClick={() => {
              Logger.addClickEventLog(log)
              // Only the state changes here. The tier opens when the new type comes back through
              // useEditorView.
              updateActionSheetType(sheet)
            }}
          >
            <img src={imgNoX(icon)} alt="" width={24} height={24} draggable={false} />
          </button>
        ))}
      </nav>
      <Tier
        Sheet={secondSheets[second || last.lastSecond]}
        isOpen={second !== 0}
        isCovered={Boolean(third || fourth)}
      />
      <Tier
        Sheet={thirdSheets[third || last.lastThird]}
        isOpen={third !== 0}
        isCovered={fourth !== 0}
      />
      <Tier Sheet={fourthSheets[fourth || last.lastFourth]} isOpen={fourth !== 0} />
    </div>
  )
}

/**
 * The entries are optional, so the compiler does not report a type without a sheet. Its lookup
 * gives undefined, which Tier accepts and renders as an empty box.
 */
type Sheets<Type extends number> = { readonly [type in Type]?: ComponentType }

interface TierProps {
  /** The open sheet, which stays until its closing animation has ended. */
  readonly Sheet: ComponentType | undefined
  /**
   * Separate from Sheet, which can still be set while this is already false.
   */
  readonly isOpen: boolean
  readonly isCovered?: boolean
}

/**
 * One level of the stack. Its div is rendered whether the tier is open or not, and only the
 * attributes and the sheet inside change, so the ref given to useFocusVisit keeps pointing to the
 * same element.
 */
function Tier({ Sheet, isOpen, isCovered = false }: TierProps) {
  const tier = useRef<HTMLDivElement>(null)
  useFocusVisit(tier, isOpen, { onlyIfLost: true })
  // When closed, data-open becomes undefined and React leaves the attribute out; a plain false
  // would be written as the text "false" and still match a selector for the attribute. The
  // tabIndex of -1 lets code focus the div without adding it to the Tab order.
  return (
    <div
      ref={tier}
      className={styles.tier}
      data-open={isOpen || undefined}
      inert={!isOpen || isCovered}
      tabIndex={-1}
    >
      {Sheet && <Sheet />}
    </div>
  )
}
