/** Tells a user without an account where to register. */

import { settings } from '#app/config/settings.ts'
import styles from '#app/pages/mine/login/account_missing.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

/**
 * Keeps no state; the address comes from the settings. The empty alt marks the image as
 * decoration, which screen readers skip.
 */
export function AccountMissing() {
  return (
    <div className={styles.view}>
      <img src={imgNoX('account_fail')} alt="" />
      <h1>账号不存在</h1>
      <p>
        请使用「青禾广告管理平台」绑定的手机号进行登录；
        若没有绑定手机号，请先去「青禾广告管理平台」完成注册和绑定手机号：{settings.adPlatformUrl}
      </p>
    </div>
  )
}
