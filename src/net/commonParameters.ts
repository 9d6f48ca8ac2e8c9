import { currentEdition } from '~/core/editions'
import { hasAgreedPrivacy, KeyValueStore } from '~/core/KeyValueStore'
import { isOhos } from '~/platform/current'
import { identity } from './identity'

/**
 * What every request tells of edition, device, installation and login session, under the service's short names. Before
 * the user's consent, nothing tells of the device and of where the app came from.
 */
export function buildCommonParams(): Record<string, string> {
  const store = KeyValueStore.current
  const stored = (key: string) => store.readString(key) ?? ''
  const { shortCode, versionedCode } = currentEdition()
  const ohos = isOhos()
  const agreed = hasAgreedPrivacy()
  const ifAgreed = (value: string) => (agreed ? value : '')
  const parameters: Record<string, string> = {
    t: ohos ? 'O' : 'A',
    a: 'R',
    ...(ohos && { c: ifAgreed(identity.channel) }),
    d: ifAgreed(encodeURIComponent(identity.brand)),
    m: ifAgreed(identity.model.replace(/[^\p{L}\p{N}_\s-]/gu, '')),
    h: String(Date.now()),
    v: identity.appVersion && `${identity.appVersion}.1`,
    s: stored('session_id'),
    p: shortCode,
    p2: versionedCode,
    f: ifAgreed(identity.f),
    e: ifAgreed(identity.e),
    i: ifAgreed((ohos && identity.deviceId) || stored('uuid').toUpperCase()),
    tmp: stored('temp_global_id'),
    ...(agreed && {
      w: stored('msa_oaid'),
      aid: stored('android_id'),
      o: identity.osVersion,
      ...(identity.c && { c: identity.c }),
      r: carrier(stored('operator_id')),
    }),
  }
  for (const name of Object.keys(parameters)) if (!parameters[name]) delete parameters[name]
  if (!ohos) {
    const told = agreed && store.readBool('is_audit_mode') !== true
    parameters.u = told ? encodeURIComponent(identity.userAgent) : ''
  }
  return parameters
}

function carrier(operatorCode: string): string {
  switch (operatorCode.slice(0, 5)) {
    case '46000':
    case '46002':
    case '46007':
      return 'M'
    case '46001':
    case '46006':
      return 'U'
    case '46003':
      return 'T'
    default:
      return ''
  }
}
