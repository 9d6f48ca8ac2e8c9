import { masked } from '~/platform/log'

const SECRET =
  /token|session|password|passwd|pwd|secret|signature|credential|^(code|pw|x-inf|sign|certNum|realName)$/i

/**
 * Writes a value as JSON for the log. In place of login secrets, SMS codes and proofs of identity stand their lengths.
 */
export function maskSecrets(value: unknown): string {
  return JSON.stringify(value, (key, one) =>
    typeof one === 'string' && SECRET.test(key) ? masked(one) : one,
  )
}
