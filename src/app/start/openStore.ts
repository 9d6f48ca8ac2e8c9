import { KeyValueStore } from '~/core/KeyValueStore'
import { platform } from '~/platform/current'
import { tellAtStart } from '../launch/tellAtStart'

/** The time after which the user is told that the disk is slow. A phone without storage has given up before. */
const SLOW_MS = 6000

/** Opens the store, however long a slow disk takes: without it the app would ask a known user to log in. */
export async function openStore(): Promise<void> {
  let takeAway = () => {}
  const timer = setTimeout(() => {
    takeAway = tellAtStart('手机读取数据较慢，请稍候', '重新加载', () => platform.restart())
  }, SLOW_MS)
  try {
    await KeyValueStore.instance()
  } finally {
    clearTimeout(timer)
    takeAway()
  }
}
