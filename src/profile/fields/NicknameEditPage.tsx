import { changeSessionUser } from '~/account/session/changeSessionUser'
import { Button } from '~/ui/controls/Button'
import { NavBar } from '~/ui/controls/NavBar'
import { TextField } from '~/ui/controls/TextField'
import { textLength } from '~/ui/helpers/text'
import { Icon } from '~/ui/pictures/Icon'
import { profileApi } from '../profileApi'
import css from './fields.module.css'
import { useTextEditor } from './useTextEditor'

const LENGTH = 10

export default function NicknameEditPage({ nickname }: { nickname: string }) {
  const { text, setText, changed, save, saving } = useTextEditor({
    initialText: nickname,
    async save(text) {
      await profileApi.requestProfileUpdate({ nickname: text })
      void changeSessionUser({ nickname: text })
    },
    saved: '昵称保存成功',
    leaveQuestion: '你的昵称已经修改，是否保存后退出？',
  })
  return (
    <div className={css.page}>
      <NavBar
        title="修改昵称"
        actions={
          <Button kind="text" busy={saving} disabled={!changed} onClick={save}>
            保存
          </Button>
        }
      />
      <div className={css.column}>
        <TextField
          value={text}
          onChange={setText}
          label="昵称"
          hint="昵称最多10个字（禁止填写违法内容）"
          maxLength={LENGTH}
          className={css.line}
          after={
            text !== '' && (
              <button type="button" className={css.clear} aria-label="清空" onClick={() => setText('')}>
                <Icon name="close" size={18} color="var(--color-icon)" />
              </button>
            )
          }
        />
        <p className={css.count}>
          {textLength(text)}/{LENGTH}
        </p>
      </div>
    </div>
  )
}
