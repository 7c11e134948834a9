/** The ways to what everybody who uses the app has agreed to. */

import styles from '#app/pages/mine/agreement_links.module.css'
import { goWebPage } from '#app/routers/navigator_util.ts'

interface AgreementLinksProps {
  /** Scheme and host of the site that has the texts. */
  site: string
}

export function AgreementLinks({ site }: AgreementLinksProps) {
  return (
    <span className={styles.links}>
      <button type="button" onClick={() => goWebPage(`${site}/service/user`)}>
        《用户服务协议》
      </button>
      和
      <button type="button" onClick={() => goWebPage(`${site}/privacy/user`)}>
        《隐私权保护政策》
      </button>
    </span>
  )
}
