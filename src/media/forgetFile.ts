import { platform } from '~/platform/current'
import { log } from '~/platform/log'

/** Deletes a file that the app has made for itself or has sent: until then it takes room in the phone's memory. */
export function forgetFile(path: string): void {
  platform.files.delete(path).catch((error) => log.error('删除临时文件失败: ', error))
}
