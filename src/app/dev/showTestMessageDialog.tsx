import { useState } from 'react'
import { chatApi } from '~/chat/chatApi'
import { imStatus } from '~/core/imStatus'
import { parseDecimal } from '~/core/json'
import { IM_OK } from '~/platform/im'
import { log } from '~/platform/log'
import { randomId } from '~/platform/randomId'
import { Button } from '~/ui/controls/Button'
import { openDialog } from '~/ui/dialogs/openDialog'
import { tellFailure } from '~/ui/feedback/errors'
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
  if (message) await sendTestPush(message, signal)
}

async function sendTestPush({ userId, content }: TestMessage, signal: AbortSignal): Promise<void> {
  const id = parseDecimal(userId)
  const text = content.trim()
  if (id === null || id < 1) return showToast('请输入有效的用户 ID')
  if (text === '') return showToast('请输入消息内容')
  lastTargetUserId = String(id)
  if (imStatus.state !== 'connected') return showToast('IM 未连接，请先登录')
  const { ImMessageSender } = await import('~/im/send/ImMessageSender')
  const uid = randomId()
  // The service delivers no text that it hasn't accepted.
  try {
    await chatApi.sendMsg({ friendId: id, localMsgId: uid, content: text })
  } catch (error) {
    return tellFailure(error)
  }
  const code = await new ImMessageSender(String(id)).sendByType('Text', text, { uid })
  log(`${code === IM_OK ? '测试消息已发送' : '测试消息发送失败'}: to=${id}`)
  if (!signal.aborted) showToast(code === IM_OK ? `已发送给 ${id}` : `发送失败: ${code}`)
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
