import { masked } from '~/platform/log'

const SECRET = /token|session|password|passwd|pwd|secret|signature|credential|^(code|pw|x-inf)$/i

/** The JSON text of a value for a log line: login secrets and SMS codes stand there as their lengths. */
export function maskSecrets(value: unknown): string {
  return JSON.stringify(value, (key, one) =>
    typeof one === 'string' && SECRET.test(key) ? masked(one) : one,
  )
}
