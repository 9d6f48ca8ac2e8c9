import { log } from '~/platform/log'

/** Nothing of the app stands yet, so this is plain: what happened, and a way to try again. */
export function showStartFailure(error: unknown): void {
  log.error('启动失败', error)
  document.getElementById('splash')?.remove()
  const retry = document.createElement('button')
  retry.textContent = '启动失败，点击重试'
  retry.style.cssText = 'display: block; width: 100%; height: 100%; font-size: 16px'
  retry.onclick = () => location.reload()
  document.getElementById('root')?.replaceChildren(retry)
}
