import { useState } from 'react'
import { userScope } from '~/core/userScope'
import { usePage } from '~/navigation/usePage'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { Button } from '~/ui/controls/Button'
import { TextField } from '~/ui/controls/TextField'
import { TitledPage } from '~/ui/controls/TitledPage'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { Icon } from '~/ui/pictures/Icon'
import { useGuarded } from '~/ui/useGuarded'
import { profileApi } from '../profileApi'
import css from './fields.module.css'

const SHORTEST = 6

interface Props {
  wxNum: string | null
  /** Words of the service, shown below the field. */
  attentionContent: string | null
}

export default function WechatEditPage({ wxNum, attentionContent }: Props) {
  const { signal, pop } = usePage()
  const [text, setText] = useState(wxNum ?? '')
  const [save, saving] = useGuarded(
    async () => {
      const id = text.trim()
      if (!id) return showToast('请输入微信号')
      if (id.length < SHORTEST) return showToast('请输入正确的微信号')
      const send = () => profileApi.requestUpdateWx({ wxNum: id })
      await askAgainIfLost(send, userScope.signal)
      if (signal.aborted) return
      showToast('微信号保存成功')
      pop(id)
    },
    (error) => tellFailure(error, '保存失败: '),
  )
  return (
    <TitledPage
      grey
      title="微信号"
      actions={
        <Button height={32} busy={saving} disabled={text.length < SHORTEST} onClick={() => void save()}>
          保存
        </Button>
      }
    >
      <div className={css.greyColumn}>
        <TextField
          value={text}
          onChange={setText}
          label="微信号"
          hint="请输入您真实的微信号"
          maxLength={20}
          className={css.band}
        />
        {attentionContent && <p className={css.attention}>{attentionContent}</p>}
        <section className={css.warning}>
          <h2>
            <Icon name="error" size={18} color="var(--color-danger)" />
            特别提示
          </h2>
          <p>* 若被举报以添加微信为由欺诈用户过度消费，经核实后将被封号处罚。</p>
        </section>
      </div>
    </TitledPage>
  )
}
