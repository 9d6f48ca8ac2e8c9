import { changeSessionUser } from '~/account/session/changeSessionUser'
import { ClearButton } from '~/ui/controls/ClearButton'
import { profileApi } from '../profileApi'
import css from './fields.module.css'
import { ProfileTextPage } from './ProfileTextPage'

export default function NicknameEditPage({ nickname }: { nickname: string }) {
  return (
    <ProfileTextPage
      title="修改昵称"
      label="昵称"
      hint="昵称最多10个字（禁止填写违法内容）"
      maxLength={10}
      initialText={nickname}
      save={async (text) => {
        await profileApi.requestProfileUpdate({ nickname: text })
        void changeSessionUser({ nickname: text })
      }}
      saved="昵称保存成功"
      leaveQuestion="你的昵称已经修改，是否保存后退出？"
      className={css.line}
      after={(text, setText) => text !== '' && <ClearButton onClear={() => setText('')} />}
    />
  )
}
