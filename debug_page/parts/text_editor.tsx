import styles from '#debug_page/parts/text_editor.module.css'

interface TextEditorProps {
  readonly label: string
  readonly text: string
  readonly onChange: (text: string) => void
  readonly placeholder?: string
}

/** A text field that fills its container. */
export function TextEditor({ label, text, onChange, placeholder }: TextEditorProps) {
  return (
    <textarea
      className={styles.editor}
      aria-label={label}
      placeholder={placeholder}
      spellCheck={false}
      value={text}
      onChange={({ target }) => onChange(target.value)}
      // biome-ignore lint/a11y/noAutofocus: it appears when the user wants to edit
      autoFocus
    />
  )
}
