/*
 * Draws a minus and a plus button around a count that the parent owns. Nothing is stored here: a
 * tap passes the new number to onChanged, and the display moves only when the parent hands it back
 * as count. The same count also picks the tip and its icon below the row.
 */
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import styles from '#app/pages/creation/widget/film_count.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

/**
 * Inclusive: a tap at 11 gives 12, and a tap at 12 shows the toast instead.
 */
const most = 12
/** With fewer films the server may not find a style that matches the photos and clips. */
const enough = 3

interface FilmCountProps {
  /**
   * The minus button stops at 1, so a tap there reports 1 again.
   */
  count: number
  onChanged: (count: number) => void
}

/** Lets the user choose the number of films. */
export function FilmCount({ count, onChanged }: FilmCountProps) {
  // The plus button stays clickable at the limit, because the tap has to explain the limit;
  // data-spent only marks it.
  const add = () =>
    count < most ? onChanged(count + 1) : showQToast('已超过素材生成数量上限，无法继续添加')
  // True for 1 and 2, false from 3 on. It changes the tip but blocks nothing.
  const isFew = count < enough
  return (
    <>
      <div className={styles.row}>
        <span>视频效果数量</span>
        <button
          type="button"
          aria-label="减少"
          data-spent={count < 2 || undefined}
          onClick={() => onChanged(Math.max(1, count - 1))}
        >
          <img src={imgNoX('ic_subtract')} alt="" width={20} height={20} />
        </button>
        <output>{count}</output>
        <button
          type="button"
          aria-label="增加"
          data-spent={count >= most || undefined}
          onClick={add}
        >
          <img src={imgNoX('ic_add')} alt="" width={20} height={20} />
        </button>
      </div>
      <p className={styles.tip} data-warning={isFew || undefined}>
        <img
          src={`assets/images/icon_movie_upload_tips${isFew ? '_yellow.png' : '.webp'}`}
          alt=""
          width={16}
          height={16}
        />
        {isFew ? '为了匹配合适风格，建议生成视频数不低于3个' : '系统将智能为您生成相应个数的视频'}
      </p>
    </>
  )
}
