/*
 * Shows the open folder as a trail of buttons, from the phone's root folders down to the folder
 * itself.
 */
import { Icon } from '#debug_page/parts/icon.tsx'
import styles from '#debug_page/views/files/folder_path.module.css'

interface FolderPathProps {
  readonly folder: string
  readonly onOpen: (folder: string) => void
}

/** The path of the open folder, with a link to each parent. */
export function FolderPath({ folder, onOpen }: FolderPathProps) {
  // /a/b splits into '', a and b; without the empty piece, the steps lead to /a and /a/b. Both '/'
  // and '' give no names, so the extra '/' entry below is what tells them apart.
  const names = folder.split('/').filter(Boolean)
  const steps = names.map((name, index) => ({
    name,
    path: `/${names.slice(0, index + 1).join('/')}`,
  }))
  return (
    <nav className={styles.path} aria-label="所在文件夹">
      <button type="button" onClick={() => onOpen('')}>
        手机
      </button>
      {[...(folder ? [{ name: '/', path: '/' }] : []), ...steps].map(({ name, path }) => (
        <span key={path}>
          <Icon name="chevronRight" />
          <button type="button" onClick={() => onOpen(path)}>
            {name}
          </button>
        </span>
      ))}
    </nav>
  )
}
