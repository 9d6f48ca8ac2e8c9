import type { AppUpdateOffer } from '~/net/services/AppUpdateManager'
import type { CheckVersionResult } from '~/net/services/CheckVersionResult'
import { downloadUpdate } from '~/net/services/downloadApk'
import { openDialog } from '~/ui/dialogs/openDialog'
import { showToast } from '~/ui/feedback/toast'
import { UpgradeDialog } from './UpgradeDialog'

/** Offers a new version of the app; true when the user has started its download. */
export async function showUpgradeDialog({ result, isForce }: AppUpdateOffer): Promise<boolean> {
  const show = () =>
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
      { dismissible: !isForce, label: '发现新版本' },
    )
  let started = await show()
  // A dialog closes with its page; a forced one then opens again on the next page.
  while (isForce) started = await show()
  return started === true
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
