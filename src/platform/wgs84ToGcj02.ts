const A = 6378245
const EE = 0.006693421622965943

/** Turns GPS coordinates into those of Chinese maps, which are shifted by up to some hundred metres inside China. */
export function wgs84ToGcj02(latitude: number, longitude: number): { latitude: number; longitude: number } {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271) {
    return { latitude, longitude }
  }
  const { PI, sin, cos, sqrt, abs } = Math
  const x = longitude - 105
  const y = latitude - 35
  const ripple = (20 * sin(6 * x * PI) + 20 * sin(2 * x * PI)) * (2 / 3)
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * sqrt(abs(x)) +
    ripple +
    (20 * sin(y * PI) + 40 * sin((y * PI) / 3)) * (2 / 3) +
    (160 * sin((y * PI) / 12) + 320 * sin((y * PI) / 30)) * (2 / 3)
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * sqrt(abs(x)) +
    ripple +
    (20 * sin(x * PI) + 40 * sin((x * PI) / 3)) * (2 / 3) +
    (150 * sin((x * PI) / 12) + 300 * sin((x * PI) / 30)) * (2 / 3)
  const angle = (latitude / 180) * PI
  const magic = 1 - EE * sin(angle) ** 2
  return {
    latitude: latitude + (north * 180) / (((A * (1 - EE)) / (magic * sqrt(magic))) * PI),
    longitude: longitude + (east * 180) / ((A / sqrt(magic)) * cos(angle) * PI),
  }
}
