import { LottieView } from '~/ui/motion/LottieView'

/** A badge with the length of a voice sign. Its picture moves while the voice is being played. */
export function VoicePlayingBadge({ label, active }: { label: string; active: boolean }) {
  return (
    <span
      style={{
        display: 'inline-flex',
        gap: 6,
        alignItems: 'center',
        width: 74,
        height: 22,
        padding: '0 8px',
        borderRadius: 11,
        overflow: 'hidden',
        background: 'var(--black-50)',
        color: 'var(--white)',
        fontSize: 'var(--text-11)',
        whiteSpace: 'nowrap',
      }}
    >
      <LottieView
        name="packages/brand_nolo/assets/json/voice_home_page_playing.json"
        width={34}
        height={10}
        playing={active}
        restless
      />
      {label}
    </span>
  )
}
