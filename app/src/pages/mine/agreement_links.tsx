/** Links to the user agreement and the privacy policy. */

import styles from '#app/pages/mine/agreement_links.module.css'
import { goWebPage } from '#app/routers/navigator_util.ts'

interface AgreementLinksProps {
  /** The scheme and host of the site with the texts. */
  site: string
  /** The title of the second link on this page. */
  privacyTitle?: string
}

export function AgreementLinks({ site, privacyTitle = '《隐私权保护政策》' }: AgreementLinksProps) {
  return (
    <span className={styles.links}>
      <button type="button" onClick={() => goWebPage(`${site}/service/user`)}>
        《用户服务协议》
      </button>
      和
      <button type="button" onClick={() => goWebPage(`${site}/privacy/user`)}>
        {privacyTitle}
      </button>
    </span>
  )
}
