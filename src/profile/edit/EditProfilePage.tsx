import { VerifyEntryCard } from '~/account/verification/VerifyEntryCard'
import { TitledPage } from '~/ui/controls/TitledPage'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { ProfileAwardInfo } from './EditableProfile'
import { EditPhotoAlbumView } from './EditPhotoAlbumView'
import { EditProfileLabelRow } from './EditProfileLabelRow'
import css from './EditProfilePage.module.css'
import { EditVoiceSignView } from './EditVoiceSignView'
import { ProfileAwardBadge } from './ProfileAwardBadge'
import { type StatusKey, statusRows } from './profileSaves'
import { useEditProfile } from './useEditProfile'

const NO_SIGN = '填写交友心愿更容易获得别人的喜欢哦'

/** The user's own profile. Each row opens its editor, and each choice is saved when it is made. */
export default function EditProfilePage() {
  const { profile, isLoaded, actions, run } = useEditProfile()
  const { homeTown, schoolInfo, profession, tagInfo } = profile
  const awards: Partial<ProfileAwardInfo> = profile.awardInfo ?? {}
  const unfinished = isLoaded ? '未完成' : ''

  const row = (title: string, value: string, open: () => unknown) => (
    <EditProfileLabelRow title={title} onTap={() => run(open)}>
      {value || <span className={css.unfinished}>{unfinished}</span>}
    </EditProfileLabelRow>
  )
  const statusRow = (key: StatusKey) => {
    const { title, part } = statusRows[key]
    return row(title, profile[part].statusDesc, () => actions.status(key))
  }
  return (
    <TitledPage grey title="编辑资料">
      <div className={css.blocks}>
        <div className={css.card}>
          <EditProfileLabelRow
            title="头像"
            award={<ProfileAwardBadge award={awards.headAward} />}
            onTap={() => run(actions.avatar)}
          >
            <NetworkImageView
              url={profile.headPic}
              width={36}
              height={36}
              radius={8}
              placeholder={<span className={css.noPortrait} />}
            />
          </EditProfileLabelRow>
        </div>

        <VerifyEntryCard
          hasRealPeople={isLoaded ? profile.headRealPeople : undefined}
          hasRealName={isLoaded ? profile.realName : undefined}
          realPeopleAward={<ProfileAwardBadge award={awards.realPeopleAward} />}
          realNameAward={<ProfileAwardBadge award={awards.realNameAward} />}
          onRealPeople={() => run(actions.realPeople)}
          onRealName={() => run(actions.realName)}
        />

        <EditPhotoAlbumView
          award={awards.coverAward}
          photos={profile.picList}
          videoStatus={isLoaded ? profile.videoStatus : null}
          onPhoto={(photo) => run(() => actions.photo(photo))}
          onVideo={() => run(actions.displayVideo)}
        />

        <EditVoiceSignView
          award={awards.voiceSignAward}
          voice={profile.voice}
          onTap={() => run(actions.voice)}
        />

        <section className={css.card}>
          <h2 className={css.title}>
            基本资料
            <ProfileAwardBadge award={awards.basicAward} />
          </h2>
          {row('昵称', profile.nickname, actions.nickname)}
          <EditProfileLabelRow title="交友心愿" onTap={() => run(actions.mySign)}>
            <span className={css.sign} data-empty={!profile.mySign}>
              {profile.mySign || profile.defaultSign || NO_SIGN}
            </span>
          </EditProfileLabelRow>
          {row('家乡', placeName(homeTown), actions.homeTown)}
          {row('生日', profile.birthday, actions.birthday)}
          {row('学历', schoolInfo.education, actions.education)}
          {row('职业', profession.professionName, actions.profession)}
          {row('年收入', profession.incomeText, actions.income)}
        </section>

        <section className={css.card}>
          {statusRow('liveStatus')}
          {statusRow('houseStatus')}
          {statusRow('carStatus')}
          {row('标签', isLoaded ? `已选${tagInfo.tagList.length}/${tagInfo.totalCount}` : '', actions.tags)}
          {tagInfo.tagList.length > 0 && (
            <ul className={css.tags}>
              {tagInfo.tagList.map((tag) => (
                <li key={tag}>{tag}</li>
              ))}
            </ul>
          )}
        </section>
      </div>
    </TitledPage>
  )
}

function placeName({
  homeTownProvince: province,
  homeTownCity: city,
}: {
  homeTownProvince: string
  homeTownCity: string
}) {
  return city && province ? `${province}/${city}` : city
}
