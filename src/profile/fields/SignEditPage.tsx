import { profileApi } from '../profileApi'
import { ProfileTextPage } from './ProfileTextPage'

export default function SignEditPage({ sign }: { sign: string }) {
  return (
    <ProfileTextPage
      title="交友心愿"
      saveText="发布"
      label="交友心愿"
      hint="编辑个签，展示我的独特态度。"
      maxLength={50}
      rows={5}
      initialText={sign}
      save={(mySign) => profileApi.requestProfileUpdate({ mySign })}
      saved="个性签名保存成功"
      leaveQuestion="你的个性签名已经修改，是否保存后退出？"
    />
  )
}
