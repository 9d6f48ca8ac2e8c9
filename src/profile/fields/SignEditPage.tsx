import { Button } from '~/ui/controls/Button'
import { NavBar } from '~/ui/controls/NavBar'
import { TextField } from '~/ui/controls/TextField'
import { textLength } from '~/ui/helpers/text'
import { profileApi } from '../profileApi'
import css from './fields.module.css'
import { useTextEditor } from './useTextEditor'

const LENGTH = 50

export default function SignEditPage({ sign }: { sign: string }) {
  const { text, setText, changed, save, saving } = useTextEditor({
    initialText: sign,
    save: (mySign) => profileApi.requestProfileUpdate({ mySign }),
    saved: '个性签名保存成功',
    leaveQuestion: '你的个性签名已经修改，是否保存后退出？',
  })
  return (
    <div className={css.page}>
      <NavBar
        title="交友心愿"
        actions={
          <Button kind="text" busy={saving} disabled={!changed} onClick={save}>
            发布
          </Button>
        }
      />
      <div className={css.column}>
        <TextField
          value={text}
          onChange={setText}
          rows={5}
          label="交友心愿"
          hint="编辑个签，展示我的独特态度。"
          maxLength={LENGTH}
        />
        <p className={css.count}>
          {textLength(text)}/{LENGTH}
        </p>
      </div>
    </div>
  )
}
