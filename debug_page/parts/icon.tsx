/*
 * Turns a fixed set of SVG files into CSS masks that are selected by name. When the module loads,
 * a shared style sheet receives a rule for each entry of the table and is attached to the
 * document. A rendered icon is then an empty span whose `data-icon` attribute picks its rule. The
 * keys of the table serve as selector values and as the type of the permitted names, so a new icon
 * needs an import and an entry here.
 */
import activity from 'lucide-static/icons/activity.svg'
import camera from 'lucide-static/icons/camera.svg'
import chevronDown from 'lucide-static/icons/chevron-down.svg'
import chevronRight from 'lucide-static/icons/chevron-right.svg'
import record from 'lucide-static/icons/circle-dot.svg'
import clipboard from 'lucide-static/icons/clipboard.svg'
import copy from 'lucide-static/icons/copy.svg'
import database from 'lucide-static/icons/database.svg'
import download from 'lucide-static/icons/download.svg'
import file from 'lucide-static/icons/file.svg'
import folder from 'lucide-static/icons/folder.svg'
import layers from 'lucide-static/icons/layers.svg'
import screen from 'lucide-static/icons/monitor-smartphone.svg'
import edit from 'lucide-static/icons/pencil.svg'
import play from 'lucide-static/icons/play.svg'
import plus from 'lucide-static/icons/plus.svg'
import refresh from 'lucide-static/icons/refresh-cw.svg'
import reply from 'lucide-static/icons/reply.svg'
import ruler from 'lucide-static/icons/ruler.svg'
import text from 'lucide-static/icons/scroll-text.svg'
import rules from 'lucide-static/icons/shuffle.svg'
import settings from 'lucide-static/icons/sliders-horizontal.svg'
import smartphone from 'lucide-static/icons/smartphone.svg'
import stop from 'lucide-static/icons/square.svg'
import trash from 'lucide-static/icons/trash-2.svg'
import upload from 'lucide-static/icons/upload.svg'
import close from 'lucide-static/icons/x.svg'
import styles from '#debug_page/parts/icon.module.css'

/**
 * The keys are the local import names, which can differ from the file names: `record` is
 * circle-dot.svg and `rules` is shuffle.svg.
 */
const icons = {
  activity,
  camera,
  chevronDown,
  chevronRight,
  clipboard,
  close,
  copy,
  database,
  download,
  edit,
  file,
  folder,
  layers,
  play,
  plus,
  record,
  refresh,
  reply,
  ruler,
  rules,
  screen,
  settings,
  smartphone,
  stop,
  text,
  trash,
  upload,
}

export type IconName = keyof typeof icons

/** One rule for each icon: with a style of its own, every element would load its mask again. */
const masks = new CSSStyleSheet()
// The entry `close` becomes a rule for `[data-icon="close"]`. The keys are plain identifiers, so
// the selector needs no escaping.
for (const [name, address] of Object.entries(icons)) {
  masks.insertRule(`[data-icon="${name}"] { mask-image: url("${address}") }`)
}
// Pushing keeps the sheets that are already adopted; assigning a new array would drop them.
document.adoptedStyleSheets.push(masks)

/** An icon in the colour of the text around it. */
export function Icon({ name }: { name: IconName }) {
  // Hidden from screen readers, so a button that has only an icon needs a label.
  return <span className={styles.icon} data-icon={name} aria-hidden />
}
