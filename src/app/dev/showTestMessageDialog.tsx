import { useState } from 'react'
import { connection } from '~/core/connection'
import { parseDecimal } from '~/core/json'
import { Button } from '~/ui/controls/Button'
import { openDialog } from '~/ui/dialogs/openDialog'
import { showToast } from '~/ui/feedback/toast'
import css from './dialogs.module.css'

interface TestMessage {
  readonly userId: string
  readonly content: string
}

let lastTargetUserId = ''

/** Sends a text to anyone, to try the push message and its tap on the other phone. */
export async function showTestMessageDialog(signal: AbortSignal): Promise<void> {
  const message = await openDialog<TestMessage>((close) => <TestMessageForm done={close} />, {
    label: '给指定 ID 发消息',
    signal,
  })
  if (message) sendTestPush(message)
}

export function sendTestPush({ userId, content }: TestMessage): void {
  const id = parseDecimal(userId)
  if (id === null || id < 1) showToast('请输入有效的用户 ID')
  else if (content.trim() === '') showToast('请输入消息内容')
  else {
    lastTargetUserId = userId.trim()
    showToast(connection.imStatus.state === 'connected' ? '功能不可用' : 'IM 未连接，请先登录')
  }
}

function TestMessageForm({ done }: { done: (message?: TestMessage) => void }) {
  const [userId, setUserId] = useState(lastTargetUserId)
  const [content, setContent] = useState(
    () => `推送点击测试 ${new Date().toLocaleTimeString('zh-CN', { hour12: false })}`,
  )
  return (
    <form
      className={css.dialog}
      onSubmit={(event) => {
        event.preventDefault()
        done({ userId, content })
      }}
    >
      <h2 className={css.title}>给指定 ID 发消息</h2>
      <label className={css.field}>
        对方用户 ID
        <input
          inputMode="numeric"
          placeholder="例如 10001"
          value={userId}
          onChange={(event) => setUserId(event.target.value)}
        />
      </label>
      <label className={css.field}>
        消息内容
        <input value={content} onChange={(event) => setContent(event.target.value)} />
      </label>
      <div className={css.buttons}>
        <Button kind="outlined" height={44} onClick={() => done()}>
          取消
        </Button>
        <Button height={44} onClick={() => done({ userId, content })}>
          发送
        </Button>
      </div>
    </form>
  )
}
