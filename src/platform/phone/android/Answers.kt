package com.example.app

import android.Manifest.permission.ACCESS_COARSE_LOCATION
import android.Manifest.permission.ACCESS_FINE_LOCATION
import android.Manifest.permission.CAMERA
import android.Manifest.permission.POST_NOTIFICATIONS
import android.Manifest.permission.RECORD_AUDIO
import android.Manifest.permission.WRITE_EXTERNAL_STORAGE
import android.annotation.SuppressLint
import android.app.PendingIntent
import android.content.ClipboardManager
import android.content.ContentValues
import android.content.Context
import android.content.Intent
import android.graphics.Bitmap
import android.graphics.BitmapFactory
import android.location.LocationManager
import android.net.Uri
import android.os.Build
import android.os.SystemClock
import android.provider.MediaStore.Images.Media
import android.provider.Settings
import android.util.Base64
import androidx.core.app.NotificationChannelCompat
import androidx.core.app.NotificationCompat
import androidx.core.app.NotificationManagerCompat
import androidx.core.location.LocationManagerCompat
import java.net.URL
import java.util.concurrent.Executors
import java.util.concurrent.FutureTask
import java.util.concurrent.TimeUnit
import kotlin.concurrent.thread
import org.json.JSONObject

private const val CHANNEL = "messages"
private const val PICTURE_MS = 3000

/** Does one thing after the other, so that no late notification takes the place of a newer one. */
private val worker = Executors.newSingleThreadExecutor()

/** Answers the page's calls, as far as Android alone can do that. Those that need an SDK are still to be added. */
class Answers(private val activity: MainActivity) {
  private val notifications by lazy { NotificationManagerCompat.from(activity) }
  private val clipboard by lazy { activity.getSystemService(ClipboardManager::class.java) }
  private val asked by lazy { activity.getSharedPreferences("asked", Context.MODE_PRIVATE) }

  fun take(call: JSONObject, write: (JSONObject) -> Unit) {
    // The page's answers to calls of the phone have none.
    if (!call.has("method")) return
    fun say(kind: String, value: Any) = write(JSONObject().put("id", call.getInt("id")).put(kind, value))
    fun fail(code: String, message: String?) = say("error", JSONObject().put("code", code).put("message", message))
    fun done(result: Any? = null) = say("result", result.takeIf { it != Unit } ?: JSONObject.NULL)
    /** For what takes time. The answer is given on the main thread, as the web view wants it. */
    fun later(work: () -> Any?) {
      say("working", true)
      worker.execute {
        val result = runCatching(work)
        activity.runOnUiThread { result.fold(::done) { fail("error", it.toString()) } }
      }
    }

    val args = call.getJSONObject("args")
    try {
      when (call.getString("channel") + "." + call.getString("method")) {
        "native_app.hello" -> done()
        "native_app.quit" -> activity.finishAndRemoveTask()
        // To close it would end a call.
        "native_app.leave" -> {
          activity.moveTaskToBack(true)
          done()
        }
        "native_app.open" -> {
          open(args.getString("url"))
          done()
        }
        "native_app.readClipboard" -> activity.whenFocused { done(readClipboard()) }
        "native_header.getBrand" -> done(Build.BRAND)
        "native_header.getModel" -> done(Build.MODEL)
        "native_header.getOsVersion" -> done(Build.VERSION.RELEASE)
        // The service offers an update until this is the new version. The page's own says nothing of the phone app.
        "native_header.getVersionName" ->
          done(activity.packageManager.getPackageInfo(activity.packageName, 0).versionName)
        "native_bridge.invoke" ->
          when (args.getString("module") + "." + args.getString("method")) {
            // An invitation may have been copied. To read the text itself makes Android tell the user of it.
            "channel.shouldReadClipboard" ->
              activity.whenFocused { done(clipboard.primaryClipDescription?.hasMimeType("text/*") == true) }
            "channel.clearClipboard" -> done(clearClipboard())
            // The system's browser downloads the new version, and installs it. A web view downloads nothing.
            "apk.download" -> {
              open(args.getJSONObject("arguments").getString("url"))
              done(JSONObject().put("enqueued", true))
            }
            "app_settings.isLocationServiceOn" ->
              done(LocationManagerCompat.isLocationEnabled(activity.getSystemService(LocationManager::class.java)))
            "app_settings.openLocationSettings" -> {
              open(Intent(Settings.ACTION_LOCATION_SOURCE_SETTINGS))
              done()
            }
            else -> fail("not-implemented", null)
          }
        "native_permission.status" -> done(status(args.getString("kind")))
        "native_permission.request" -> {
          say("working", true)
          val kinds = args.getJSONArray("kinds").let { list -> List(list.length()) { list.getString(it) } }
          activity.ask(kinds.flatMap(::permissionsFor)) {
            for (kind in kinds) asked.edit().putBoolean(kind, true).apply()
            done(JSONObject(kinds.associateWith(::status)))
          }
        }
        "native_permission.openAppSettings" -> {
          val app = Uri.fromParts("package", activity.packageName, null)
          open(Intent(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, app))
          done(true)
        }
        "native_notification.show" -> {
          val picture = if (args.has("picture")) load(args.getString("picture")) else null
          later { show(args, picture?.invoke()) }
        }
        "native_notification.cancel" -> later { notifications.cancel(args.getInt("id")) }
        "native_image_saver.saveImage" ->
          later { saveImage(args.getString("filePath"), args.getString("name")) }
        else -> fail("not-implemented", null)
      }
    } catch (error: Exception) {
      fail("error", error.toString())
    }
  }

  private fun open(address: String) = open(Intent(Intent.ACTION_VIEW, Uri.parse(address)))

  private fun open(intent: Intent) = activity.startActivity(intent.addFlags(Intent.FLAG_ACTIVITY_NEW_TASK))

  private fun readClipboard(): String =
    clipboard.primaryClip?.getItemAt(0)?.coerceToText(activity)?.toString() ?: ""

  private fun clearClipboard(): Boolean {
    if (Build.VERSION.SDK_INT < 28) return false
    clipboard.clearPrimaryClip()
    return true
  }

  private fun permissionsFor(kind: String): List<String> =
    when (kind) {
      "microphone" -> listOf(RECORD_AUDIO)
      "camera" -> listOf(CAMERA)
      "location" -> listOf(ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION)
      "notification" -> if (Build.VERSION.SDK_INT >= 33) listOf(POST_NOTIFICATIONS) else emptyList()
      "storage" -> if (Build.VERSION.SDK_INT <= 28) listOf(WRITE_EXTERNAL_STORAGE) else emptyList()
      else -> emptyList()
    }

  private fun status(kind: String): String {
    val permissions = permissionsFor(kind)
    val isGranted =
      if (kind == "notification") notifications.areNotificationsEnabled()
      else permissions.isEmpty() || permissions.any(activity::isGranted)
    return when {
      isGranted -> "granted"
      // Android says the same of who was never asked and of who has refused for good.
      !asked.getBoolean(kind, false) || permissions.any(activity::shouldShowRequestPermissionRationale) -> "denied"
      else -> "permanentlyDenied"
    }
  }

  /** Without the user's permission Android shows nothing. */
  @SuppressLint("MissingPermission")
  private fun show(args: JSONObject, picture: Bitmap?) {
    val id = args.getInt("id")
    val channel = NotificationChannelCompat.Builder(CHANNEL, NotificationManagerCompat.IMPORTANCE_HIGH)
    notifications.createNotificationChannel(channel.setName("消息").build())
    val tap = Intent(activity, MainActivity::class.java)
    if (args.has("payload")) tap.putExtra(MainActivity.PAYLOAD, args.getString("payload"))
    val flags = PendingIntent.FLAG_UPDATE_CURRENT or PendingIntent.FLAG_IMMUTABLE
    val notification = NotificationCompat.Builder(activity, CHANNEL)
      .setSmallIcon(R.drawable.notification)
      .setContentTitle(args.getString("title"))
      .setContentText(args.getString("body"))
      .setLargeIcon(picture)
      .setContentIntent(PendingIntent.getActivity(activity, id, tap, flags))
      .setAutoCancel(true)
    notifications.notify(id, notification.build())
  }

  /**
   * Begins to load a picture, and gives a function that waits for it. After three seconds in all that gives null: the
   * notification comes without its picture, and those after it wait no longer for theirs.
   */
  private fun load(address: String): () -> Bitmap? {
    val end = SystemClock.elapsedRealtime() + PICTURE_MS
    val picture = FutureTask<Bitmap?> {
      val connection = URL(address).openConnection()
      connection.readTimeout = PICTURE_MS
      connection.getInputStream().use(BitmapFactory::decodeStream)
    }
    thread { picture.run() }
    return { runCatching { picture.get(end - SystemClock.elapsedRealtime(), TimeUnit.MILLISECONDS) }.getOrNull() }
  }

  private fun saveImage(address: String, name: String): Boolean {
    val (type, content) = address.removePrefix("data:").split(";base64,")
    val entry = ContentValues()
    entry.put(Media.DISPLAY_NAME, name)
    entry.put(Media.MIME_TYPE, type)
    val uri = activity.contentResolver.insert(Media.EXTERNAL_CONTENT_URI, entry) ?: return false
    val file = activity.contentResolver.openOutputStream(uri) ?: return false
    file.use { it.write(Base64.decode(content, Base64.DEFAULT)) }
    return true
  }
}
