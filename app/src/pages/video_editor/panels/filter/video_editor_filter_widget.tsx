/*
 * Lets the user choose a colour filter and its intensity for the clip under the playhead, or give
 * the same choice to all clips. A tap, the slider and the button for all clips go through one
 * function, which hands a copy of the filter with the intensity to applyFilter and the resulting
 * promise to useChoice. Choices reach the project at once, so confirming merely closes the panel.
 * The intensities are kept outside the components and therefore outlive the panel.
 */
import { useEffect, useState } from 'react'
import { staticAddress } from '#app/config/static_address.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { closePanel } from '#app/pages/video_editor/editing/panels.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { ApplyToAllButton } from '#app/pages/video_editor/panel_parts/apply_to_all_button.tsx'
import { CommonBottomActionDialog } from '#app/pages/video_editor/panel_parts/bottom_action_dialog_widget.tsx'
import { CategoryStrip } from '#app/pages/video_editor/panel_parts/category_strip.tsx'
import { useChoice } from '#app/pages/video_editor/panel_parts/use_choice.ts'
import { applyFilter } from '#app/pages/video_editor/panels/filter/filter_actions.ts'
import {
  type FilterResourceBean,
  filterCategories,
  noFilter,
} from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { bringFilter } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import { bringLostFilters } from '#app/pages/video_editor/panels/filter/lost_filters.ts'
import styles from '#app/pages/video_editor/panels/filter/video_editor_filter_widget.module.css'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { getCurrentVideoTrack } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { SeekBar } from '#app/widgets/seekbar/seekbar.tsx'
import { VyImage } from '#packages/plumo_image/index.ts'
import type { PMVideoTrackAssetModel } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

const categories = filterCategories.map(({ categoryName, filters }) => ({
  name: categoryName ?? '',
  items: filters ?? [],
}))
/**
 * Includes noFilter, from the first category.
 */
const allFilters = categories.flatMap(({ items }) => items)

/** The last chosen intensity of each filter, which is used for the next clips. */
const intensities = new Map<FilterResourceBean, number>()

/** The panel for the colour filter of the clip under the playhead. */
export default function VideoEditorFilterWidget() {
  const clip = useEditorView(
    'VideoEditorFilterWidget',
    ({ videoState, videoPageState }) =>
      getCurrentVideoTrack(videoState.projectWrapper, videoPageState).clip,
  )
  // The key mounts ClipFilter afresh when the playhead reaches another clip, so that the choice
  // and the visit of one clip do not carry over to the next.
  return clip && <ClipFilter key={String(assetIdOf(clip))} clip={clip} />
}

function ClipFilter({ clip }: { readonly clip: PMVideoTrackAssetModel }) {
  // The project stores the id as a string, the catalogue as a number. A clip without a filter, or
  // with an id that the catalogue lacks, counts as having noFilter.
  const own = allFilters.find(({ id }) => String(id) === clip.filter?.filterId) ?? noFilter
  const ownIntensity = clip.filter?.intensity ?? 0
  const [{ filter, intensity }, choose] = useChoice({ filter: own, intensity: ownIntensity })
  // One symbol for as long as this clip's panel is mounted. It goes along with each edit and marks
  // them as made in the same visit.
  const [visit] = useState(() => Symbol('a visit to the filter panel'))
  // Loads all filters ahead. Failures are told when the user taps the filter.
  useEffect(() => {
    // First, since it sends the project to the engine only if a file was missing.
    unawaited(bringLostFilters(), 'finding lost filters')
    // The empty catch keeps a failed download from becoming an unhandled rejection.
    for (const filter of allFilters) bringFilter(filter).catch(() => {})
  }, [])

  // Without a second argument this logs the current choice. A tapped filter has to be passed in,
  // because the state does not hold it yet.
  const log = (event: string, { id, name } = filter) =>
    Logger.addClickEventLog(event, { beauty_id: id, beauty_type: name })
  const apply = (filter: FilterResourceBean, intensity: number, clipId: bigint | 'all') => {
    // The intensity goes into a copy, since the catalogue entry is shared by all clips. For
    // noFilter sdkInfo is null and stays so.
    const { sdkInfo } = filter
    const applied = applyFilter(
      { ...filter, sdkInfo: sdkInfo && { ...sdkInfo, intensity } },
      clipId,
      visit,
    )
    // The choice keeps the catalogue entry itself, not the copy: the intensities are keyed by
    // object, and a copy would find no remembered value.
    unawaited(choose({ filter, intensity }, applied), 'choosing a filter')
  }
  const select = (filter: FilterResourceBean) => {
    log(LogConstant.kActionClickVideoEditBeautySelect, filter)
    // The remembered intensity wins over the catalogue's. If a filter comes with 80 and the user
    // moved it to 35, the next clip gets 35; a remembered 0 counts as well.
    const intensity = intensities.get(filter) ?? filter.sdkInfo?.intensity ?? 0
    apply(filter, intensity, assetIdOf(clip))
  }
  // Only the display is cut to a whole number: 62.7 shows as 62, but 62.7 is what the button for
  // all clips applies.
  const shown = Math.trunc(intensity)
  const changeIntensity = (intensity: number) => {
    intensities.set(filter, intensity)
    apply(filter, intensity, assetIdOf(clip))
  }
  return (
    <CommonBottomActionDialog
      height={217}
      addBottomInset
      title="滤镜"
      leading={
        <ApplyToAllButton
          onTap={() => {
            log(LogConstant.kActionClickVideoEditBeautyAll)
            // Also replaces earlier choices for single clips whose files are still loading. With
            // noFilter chosen, it takes the filter from all clips.
            apply(filter, intensity, 'all')
          }}
        />
      }
      onConfirm={() => {
        log(LogConstant.kActionClickVideoEditBeautySure)
        closePanel(BottomDialogType.Filter)
      }}
    >
      <CategoryStrip
        className={styles.filters}
        categories={categories}
        selected={filter}
        onSelect={select}
        keyOf={({ id }) => id ?? 0}
      >
        {({ name, iconUrl }, isSelected) => (
          <span className={styles.filter} data-selected={isSelected || undefined}>
            <span className={styles.picture}>
              {iconUrl ? (
                <VyImage src={staticAddress(iconUrl)} draggable={false} />
              ) : (
                <img
                  src={imgNoX(`Filter_icon_default${isSelected ? '_selected' : ''}.webp`)}
                  alt=""
                  width={28}
                  height={28}
                  draggable={false}
                />
              )}
            </span>
            {name}
          </span>
        )}
      </CategoryStrip>
      {filter.sdkInfo && (
        <div className={styles.intensity}>
          {filter.name}
          <SeekBar
            label="强度"
            max={100}
            value={shown}
            onValueChanged={changeIntensity}
            recommendValue={filter.sdkInfo?.defaultIntensity ?? 0}
            progressHeight={2}
            backgroundColor="#666"
            progressColor="#fff"
            indicatorRadius={10}
            indicatorColor="#e6e6e6"
          />
          <output>{shown}</output>
        </div>
      )}
    </CommonBottomActionDialog>
  )
}
