import { computeAge } from '~/core/calendar'
import { Button } from '~/ui/controls/Button'
import { ClearButton } from '~/ui/controls/ClearButton'
import { TextField } from '~/ui/controls/TextField'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { NoloEntryPage } from '../nolo/NoloEntryPage'
import { noloPicture } from '../nolo/noloPicture'
import css from './BrandFillInfoPage.module.css'
import { ChosenHead } from './ChosenHead'
import { NicknameDice } from './NicknameDice'
import { SexSelector } from './SexSelector'
import { type FillInfoParameters, NICKNAME_LENGTH, useFillInfoForm } from './useFillInfoForm'

const MALE_HEAD = 'config/app/default_head_male.png'

/** The first profile of a new user, as the `nolo` edition asks for it. */
export default function BrandFillInfoPage(parameters: FillInfoParameters) {
  const { form, state, ...actions } = useFillInfoForm(parameters)
  const { isMale, nickname, birthday, busy } = state
  return (
    <NoloEntryPage busy={busy} onBack={() => void actions.confirmExit()}>
      <h1 className={css.title}>填写真实资料 提高200%交友率</h1>
      <p className={css.warning}>注册后性别不可修改</p>
      <SexSelector
        isMale={isMale}
        onSelect={(male) => form.selectSex(male)}
        labels={{ male: '男', female: '女' }}
        folder={noloPicture('')}
        apart
      />
      <button
        type="button"
        className={css.head}
        aria-label="选择头像"
        onClick={() => void actions.pickAndUploadAvatar()}
      >
        <span className={css.portrait}>
          <ChosenHead state={state}>
            {isMale ? (
              <NetworkImageView
                url={MALE_HEAD}
                width="100%"
                height="100%"
                placeholder={null}
                errorView={<DefaultHead />}
              />
            ) : (
              <DefaultHead />
            )}
          </ChosenHead>
        </span>
        <Asset
          name={noloPicture('icon_photography.png')}
          className={css.camera}
          fallback={<Icon name="camera" size={24} className={css.camera} color="var(--color-primary)" />}
        />
      </button>

      <TextField
        className={css.row}
        value={nickname}
        onChange={(text) => form.setNickname(text)}
        hint="请填写"
        label="昵称"
        maxLength={NICKNAME_LENGTH}
        before={<span className={css.label}>昵称</span>}
        after={
          <>
            {nickname !== '' && (
              <ClearButton
                picture={noloPicture('icon_register_close.png')}
                onClear={() => form.setNickname('')}
              />
            )}
            <NicknameDice
              picture={noloPicture('icon_nickname_random.png')}
              onTap={() => void form.requestRandomNickname()}
            />
          </>
        }
      />
      <button type="button" className={css.row} onClick={() => void actions.pickBirthday()}>
        <span className={css.label}>年龄</span>
        <span className={css.age} data-empty={!birthday}>
          {birthday ? computeAge(birthday) : '请选择'}
        </span>
        <Icon name="forward" size={18} color="var(--color-icon)" />
      </button>
      {parameters.needInviteCode ? (
        <TextField
          className={css.row}
          value={state.inviteCode}
          onChange={(text) => form.setInviteCode(text)}
          hint="邀请码（选填）"
        />
      ) : (
        <div className={css.row} />
      )}
      <Button wide className={css.submit} onClick={() => void actions.onSubmitPressed()}>
        完成
      </Button>
    </NoloEntryPage>
  )
}

const DefaultHead = () => (
  <Asset
    name={noloPicture('icon_fill_default_header.png')}
    width="100%"
    height="100%"
    fit="cover"
    fallback={<Icon name="person" size={40} color="var(--color-text-faint)" />}
  />
)
