import { computeAge } from '~/core/calendar'
import { useInert } from '~/navigation/useInert'
import { Button } from '~/ui/controls/Button'
import { TextField } from '~/ui/controls/TextField'
import { LoadingLayer } from '~/ui/feedback/LoadingLayer'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { ChosenHead } from './ChosenHead'
import css from './FillInfoPage.module.css'
import { NicknameDice } from './NicknameDice'
import { SexSelector } from './SexSelector'
import { type FillInfoParameters, NICKNAME_LENGTH, useFillInfoForm } from './useFillInfoForm'

const pictures = 'assets/images/common'

/** The page where a new user fills in their profile. The only ways out are the main tabs and a logout. */
export default function FillInfoPage(parameters: FillInfoParameters) {
  const { form, state, ...actions } = useFillInfoForm(parameters)
  const part = useInert(state.busy)
  const age = state.birthday && computeAge(state.birthday)
  return (
    <div className={css.page}>
      <Asset name={`${pictures}/bg_login_top2.webp`} className={css.sky} />
      <main className={css.column} {...part}>
        <button
          type="button"
          className={css.back}
          aria-label="返回"
          onClick={() => void actions.confirmExit()}
        >
          <Asset name={`${pictures}/icon_back_black_01.png`} width={24} fallback={<Icon name="back" />} />
        </button>
        <h1 className={css.title}>完善资料</h1>
        <p className={css.subtitle}>让大家更好的认识你</p>

        <div className={css.card}>
          <button
            type="button"
            className={css.head}
            aria-label="选择头像"
            onClick={() => void actions.pickAndUploadAvatar()}
          >
            <ChosenHead state={state}>
              <Asset
                name={`${pictures}/icon_fill_default_header${state.isMale ? '_male' : ''}.webp`}
                fallback={<Icon name="person" size={56} color="var(--color-icon)" />}
              />
            </ChosenHead>
            <Asset name={`${pictures}/icon_photography.png`} className={css.camera} />
          </button>
          <SexSelector
            isMale={state.isMale}
            onSelect={(isMale) => form.selectSex(isMale)}
            labels={{ male: '男生', female: '女生' }}
            folder={`${pictures}/`}
          />
          <TextField
            className={css.field}
            value={state.nickname}
            onChange={(text) => form.setNickname(text)}
            hint="请输入你的昵称"
            label="昵称"
            maxLength={NICKNAME_LENGTH}
            before={<span className={css.side} />}
            after={
              <NicknameDice
                picture={`${pictures}/icon_nickname_random.png`}
                onTap={() => void form.requestRandomNickname()}
              />
            }
          />
          <button
            type="button"
            className={css.birthday}
            aria-label={age === null ? undefined : `出生日期，${age}岁`}
            onClick={() => void actions.pickBirthday()}
          >
            <span className={css.side} />
            <span className={css.value} data-empty={!state.birthday}>
              {age ?? '请选择你的出生日期'}
            </span>
            <span className={css.side}>
              <Asset name={`${pictures}/icon_arrow_down_2.png`} width={16} />
            </span>
          </button>
          {parameters.needInviteCode && (
            <TextField
              className={css.field}
              value={state.inviteCode}
              onChange={(text) => form.setInviteCode(text)}
              hint="邀请码（选填）"
            />
          )}
          <p className={css.warning}>*注册后性别不可更改</p>
        </div>

        <Button wide className={css.submit} onClick={() => void actions.onSubmitPressed()}>
          开始交友
        </Button>
      </main>
      {state.busy && <LoadingLayer />}
    </div>
  )
}
