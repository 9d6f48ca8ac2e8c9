import { nextChange } from '~/core/Notifier'
import { isCallPage, pageStack } from '~/navigation/navigation'
import type { AppUpdateOffer } from '~/net/services/AppUpdateManager'
import type { CheckVersionResult } from '~/net/services/CheckVersionResult'
import { downloadUpdate } from '~/net/services/downloadApk'
import { openDialog } from '~/ui/dialogs/openDialog'
import { showToast } from '~/ui/feedback/toast'
import { UpgradeDialog } from './UpgradeDialog'

/** Offers a new version of the app; true when the user has started its download. */
export async function showUpgradeDialog({ result, isForce }: AppUpdateOffer): Promise<boolean> {
  const show = (signal?: AbortSignal) =>
    openDialog<boolean>(
      (close) => (
        <UpgradeDialog
          versionLabel={versionLabelOf(result.newVersion)}
          content={result.updateContent}
          isForce={isForce}
          onUpdate={() => startAppUpdate(result)}
          close={close}
        />
      ),
      { dismissible: !isForce, label: '发现新版本', signal },
    )
  // A dialog stays on its page, and closes with it; a forced one opens again on the next page.
  while (isForce) {
    await untilNoCall()
    await show(untilNextPage())
  }
  await untilNoCall()
  return (await show()) === true
}

/** Waits until no call's page is on top: the dialog would cover the button that hangs up, or go with the page. */
async function untilNoCall(): Promise<void> {
  while (isCallPage(pageStack.top?.path)) await nextChange([pageStack])
}

/** Aborts once another page is on top, since a notification may open one over a dialog. */
function untilNextPage(): AbortSignal {
  const next = new AbortController()
  const here = pageStack.top?.key
  pageStack.subscribe(() => pageStack.top?.key === here || next.abort(), { signal: next.signal })
  return next.signal
}

/** The version as the user reads it: "1.2" becomes "V1.2"; a version with a letter of its own stays as it is. */
function versionLabelOf(newVersion: string): string {
  const version = newVersion.trim()
  return version === '' || /^v/i.test(version) ? version : `V${version}`
}

async function startAppUpdate(result: CheckVersionResult): Promise<boolean> {
  if (result.installUrl.trim() === '') {
    showToast('更新包地址异常，请稍后重试')
    return false
  }
  const started = await downloadUpdate(result)
  if (!started) showToast('下载任务启动失败，请稍后重试')
  return started
}
