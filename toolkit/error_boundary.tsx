/** Keeps a view that fails from taking the rest of the app away. React reports the failure. */

import { Component, type ReactNode } from 'react'
import styles from '#toolkit/error_boundary.module.css'

interface Props {
  children: ReactNode
  /** Offered beside another try, where there is a way back. */
  onBack?: (() => void) | undefined
}

export class ErrorBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  override render() {
    const { children, onBack } = this.props
    if (!this.state.failed) return children
    return (
      <div className={styles.failure} role="alert">
        <p>页面出错了</p>
        <div className={styles.ways}>
          {onBack && (
            <button type="button" onClick={onBack}>
              返回
            </button>
          )}
          <button type="button" onClick={() => this.setState({ failed: false })}>
            重试
          </button>
        </div>
      </div>
    )
  }
}
