import { masked } from '~/platform/log'

const SECRET =
  /token|session|password|passwd|pwd|secret|signature|credential|^(code|pw|x-inf|sign|certNum|realName)$/i

/**
 * The JSON text of a value for a log line: login secrets, SMS codes and what proves who somebody is stand there as
 * their lengths.
 */
export function maskSecrets(value: unknown): string {
  return JSON.stringify(value, (key, one) =>
    typeof one === 'string' && SECRET.test(key) ? masked(one) : one,
  )
}
