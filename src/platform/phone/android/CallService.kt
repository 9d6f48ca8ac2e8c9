package com.example.app

import android.Manifest.permission.CAMERA
import android.Manifest.permission.RECORD_AUDIO
import android.app.Notification
import android.app.PendingIntent
import android.app.Service
import android.content.ComponentName
import android.content.Context
import android.content.Intent
import android.content.pm.PackageManager.PERMISSION_GRANTED
import android.content.pm.ServiceInfo.FOREGROUND_SERVICE_TYPE_CAMERA
import android.content.pm.ServiceInfo.FOREGROUND_SERVICE_TYPE_MICROPHONE
import android.media.AudioManager
import android.os.Handler
import android.os.IBinder
import android.os.Looper
import androidx.core.app.NotificationChannelCompat
import androidx.core.app.NotificationCompat
import androidx.core.app.NotificationManagerCompat
import androidx.core.app.ServiceCompat
import androidx.core.content.ContextCompat

private const val CHANNEL = "calls"
private const val NOTIFICATION = -1
private const val LOOK_AGAIN_MS = 10_000L

/**
 * Keeps a call going while the user is in another app: without it Android takes the microphone away within about a
 * minute, and stops the page. It ends by itself once nothing records any more.
 */
class CallService : Service() {
  private val main = Handler(Looper.getMainLooper())

  override fun onBind(intent: Intent?): IBinder? = null

  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    // Android 14 refuses a type without the user's permission for it.
    val microphone = if (isGranted(RECORD_AUDIO)) FOREGROUND_SERVICE_TYPE_MICROPHONE else 0
    val camera = if (isGranted(CAMERA)) FOREGROUND_SERVICE_TYPE_CAMERA else 0
    try {
      ServiceCompat.startForeground(this, NOTIFICATION, notification(), microphone or camera)
    } catch (error: RuntimeException) {
      // The user has left the app just now. A service that runs already goes on as it is.
    }
    main.removeCallbacksAndMessages(null)
    main.postDelayed(::endIfQuiet, LOOK_AGAIN_MS)
    return START_NOT_STICKY
  }

  override fun onDestroy() {
    main.removeCallbacksAndMessages(null)
    super.onDestroy()
  }

  private fun endIfQuiet() {
    val recordings = getSystemService(AudioManager::class.java).activeRecordingConfigurations
    if (recordings.isEmpty()) stopSelf() else main.postDelayed(::endIfQuiet, LOOK_AGAIN_MS)
  }

  private fun isGranted(permission: String) =
    ContextCompat.checkSelfPermission(this, permission) == PERMISSION_GRANTED

  private fun notification(): Notification {
    val channel = NotificationChannelCompat.Builder(CHANNEL, NotificationManagerCompat.IMPORTANCE_LOW)
    NotificationManagerCompat.from(this).createNotificationChannel(channel.setName("通话").build())
    val toApp = Intent.makeMainActivity(ComponentName(this, MainActivity::class.java))
    return NotificationCompat.Builder(this, CHANNEL)
      .setSmallIcon(R.drawable.notification)
      .setContentTitle("正在使用麦克风")
      .setContentText("点击返回")
      .setContentIntent(PendingIntent.getActivity(this, 0, toApp, PendingIntent.FLAG_IMMUTABLE))
      .setOngoing(true)
      .build()
  }

  companion object {
    /** Starts the service, or tells it of a further permission. The app has to be in sight. */
    fun start(context: Context) {
      try {
        context.startService(Intent(context, CallService::class.java))
      } catch (error: IllegalStateException) {
        // The user has left the app just now.
      }
    }
  }
}
