import { parseJsonMap } from '~/core/json'
import { at, type RecordOf, record, required, secret, text } from '~/core/record'
import { post } from '~/net/endpoint'

/** A credential with which the app may upload files to the storage bucket. */
export const OssPostCredential = record('OssPostCredential', {
  policy: required(text.strict()),
  signatureVersion: at('x_oss_signature_version', required(text.strict())),
  credential: at('x_oss_credential', required(secret(text.strict()))),
  date: at('x_oss_date', required(text.strict())),
  signature: required(secret(text.strict())),
  securityToken: at('security_token', required(secret(text.strict()))),
})
export type OssPostCredential = RecordOf<typeof OssPostCredential>

const PolicyAnswer = record('PolicyAnswer', { policy: text.strict() })

/** An address to which a single file may be uploaded. */
const PresignedUpload = record('PresignedUpload', {
  url: text.strict(),
  contentType: text.strict('application/octet-stream'),
})

const requestPolicy = post('user/app/ossSign', PolicyAnswer)

export const uploadApi = {
  async fetchPostCredential(signal: AbortSignal): Promise<OssPostCredential> {
    const { policy } = await requestPolicy({}, { signal })
    if (policy === '') throw new Error('OSS签名响应缺少policy字段')
    return OssPostCredential.read(parseJsonMap(policy))
  },

  presign: post('user/app/ossSignUrl', PresignedUpload).takes<{ fileName: string }>(),
}
