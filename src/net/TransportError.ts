/**
 * Why a request has got no usable answer. A browser does not tell a refused connection, a bad certificate and an
 * unknown host apart: all three are `connectionError`.
 */
export type TransportErrorKind =
  'connectionTimeout' | 'receiveTimeout' | 'connectionError' | 'badResponse' | 'unknown'

/** The error of a request that has got no usable answer. `message` is for the user. */
export class TransportError extends Error {
  constructor(
    readonly kind: TransportErrorKind,
    options: { status?: number; cause?: unknown } = {},
  ) {
    super(transportErrorMessage(kind, options.status) ?? '数据解析失败', { cause: options.cause })
    this.name = 'TransportError'
    this.status = options.status ?? null
  }

  /** The HTTP status of a `badResponse`; null for the other kinds. */
  readonly status: number | null
}

/** The text of a failure's toast; null for failures of which the user is not told. */
function transportErrorMessage(kind: TransportErrorKind, status = 0): string | null {
  switch (kind) {
    case 'connectionTimeout':
    case 'receiveTimeout':
      return '请求超时，请稍后重试'
    case 'connectionError':
      return '网络连接失败，请检查网络设置'
    case 'badResponse':
      if (status >= 500) return '服务器错误，请稍后重试'
      if (status === 401) return '登录已过期，请重新登录'
      if (status === 403) return '无权限访问'
      if (status === 404) return '请求的资源不存在'
      return '网络请求失败'
    case 'unknown':
      return null
  }
}
