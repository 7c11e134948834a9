/** The stored switch for the search for memory leaks. */

import * as SpUtil from '#app/utils/sp_util.ts'
import { preferenceChanges } from '#platform/preferences.ts'
import { Notifier } from '#toolkit/notifier.ts'

/**
 * Reading, writing and the filter on changes must share this key, or the switch would stop
 * following what is stored.
 */
const key = 'packages/q_debug_tools/src/leakcanary#save'

export class LeakcanaryConfig {
  static readonly instance = new LeakcanaryConfig()

  readonly isChecking = new Notifier(SpUtil.getBool(key))

  constructor() {
    preferenceChanges.subscribe((change) => {
      // A change to anything but true, such as a removed value, counts as off.
      if (change.key === key) this.isChecking.value = change.value === true
    })
  }

  /**
   * Writes the preference and leaves isChecking alone; the notifier follows when the change is
   * announced, so a failed write does not show as switched on.
   */
  updateLeakingCheckFlag(value: boolean): Promise<void> {
    return SpUtil.putBool(key, value)
  }
}
