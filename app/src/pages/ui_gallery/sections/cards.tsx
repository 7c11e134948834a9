/*
 * Renders tile cards, skeletons and a few decorative widgets from fixed sample data. Examples that
 * change, such as the sort choice, the replayed image and the shadow, are components with their
 * own state, so a press renders that example again and not the whole page.
 */
import { type ReactNode, useState } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import { AfflatusBgWidget } from '#app/widgets/afflatus_bg_widget.tsx'
import { FilterSortTypeWidget } from '#app/widgets/filter_sort_type_widget.tsx'
import { PlumoAnimatedImage } from '#app/widgets/plumo_animated_image.tsx'
import { ShadowBgWidget } from '#app/widgets/shadow_bg_widget.tsx'
import { SkeletonDecoration, SkeletonList } from '#app/widgets/skeleton/skeleton.tsx'
import { TileCardSkeleton } from '#app/widgets/skeleton/tile_card_skeleton.tsx'
import { FixedHeightTileCard, TileCard } from '#app/widgets/tile_card.tsx'

/**
 * Shared by several cards. The second TileCard gets a copy in which headUrl is null, so the others
 * keep their portrait.
 */
const video = {
  coverUrl: 'assets/sample/covers/cover_01.jpg',
  width: 720,
  height: 1280,
  headUrl: 'assets/sample/portraits/portrait_1.png',
  caption: '勇者集结',
}

export default function Cards() {
  return (
    <>
      <Example title="TileCard">
        <Pair>
          <TileCard video={video} count={12345} mode="like" />
          <TileCard video={{ ...video, headUrl: null }} />
        </Pair>
      </Example>
      <Example title="FixedHeightTileCard">
        <FixedHeightTileCard video={video} count={10000} />
      </Example>
      <Example title="TileCardSkeleton">
        <Pair>
          <TileCardSkeleton />
        </Pair>
      </Example>
      <Example title="SkeletonList">
        <div style={{ height: 200 }}>
          <SkeletonList>
            <SkeletonDecoration style={{ height: 64, margin: 10, borderRadius: 4 }} />
          </SkeletonList>
        </div>
      </Example>
      <SortTypes />
      <PlayedOnce />
      <Shadow />
      <Example title="AfflatusBgWidget">
        <div style={{ position: 'relative', height: 60 }}>
          <AfflatusBgWidget height={40} onTap={() => showQToast('关闭')} />
        </div>
      </Example>
    </>
  )
}

/**
 * Lays its children out in two equal columns. With alignItems at 'start' each child keeps its own
 * height, where the grid's default would stretch the shorter one to the row. A single child, as in
 * the skeleton example, takes the left half only. Being a const, it can stand below Cards because
 * Cards reads it only when rendering.
 */
const Pair = ({ children }: { children: ReactNode }) => (
  <div style={{ display: 'grid', gridTemplateColumns: '1fr 1fr', gap: 2, alignItems: 'start' }}>
    {children}
  </div>
)

/**
 * Keeps the chosen text itself, so at most one entry is selected. The texts must be distinct,
 * since they serve as keys too, and the initial one has to be in the list or nothing starts out
 * selected.
 */
function SortTypes() {
  const [selected, setSelected] = useState('推荐')
  return (
    <Example title="FilterSortTypeWidget">
      <div style={{ display: 'flex', gap: 10 }}>
        {['推荐', '最热', '最新'].map((text) => (
          <FilterSortTypeWidget
            key={text}
            text={text}
            isSelected={text === selected}
            onTap={() => setSelected(text)}
          />
        ))}
      </div>
    </Example>
  )
}

/**
 * Each press raises `turn`, for example from 0 to 1, and so changes the image's key. React then
 * unmounts the old image component and mounts a new one, which starts over although its src is the
 * same.
 */
function PlayedOnce() {
  const [turn, setTurn] = useState(0)
  return (
    <Example title="PlumoAnimatedImage">
      <PlumoAnimatedImage key={turn} src="assets/images/tab_home_icon.gif" size={24} />
      <PMActionButton height={26} width={52} title="再次" onPressed={() => setTurn(turn + 1)} />
    </Example>
  )
}

/**
 * The button sets isShown and a tap on the widget clears it. ShadowBgWidget stays mounted both
 * ways, so it sees the change as a prop and not as a mount.
 */
function Shadow() {
  const [isShown, setShown] = useState(false)
  return (
    <Example title="ShadowBgWidget">
      <PMActionButton height={26} width={52} title="打开" onPressed={() => setShown(true)} />
      <div style={{ height: 60 }}>
        <ShadowBgWidget isShown={isShown} onTap={() => setShown(false)} />
      </div>
    </Example>
  )
}
