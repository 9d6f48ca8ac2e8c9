package com.example.app

import android.Manifest.permission.ACCESS_COARSE_LOCATION
import android.Manifest.permission.ACCESS_FINE_LOCATION
import android.Manifest.permission.CAMERA
import android.Manifest.permission.RECORD_AUDIO
import android.content.ActivityNotFoundException
import android.content.Intent
import android.content.pm.PackageManager.PERMISSION_GRANTED
import android.content.res.Configuration
import android.graphics.Bitmap
import android.graphics.Color
import android.graphics.ImageDecoder
import android.net.Uri
import android.os.Build
import android.os.Bundle
import android.provider.MediaStore
import android.view.Gravity
import android.webkit.GeolocationPermissions
import android.webkit.PermissionRequest
import android.webkit.RenderProcessGoneDetail
import android.webkit.ValueCallback
import android.webkit.WebChromeClient
import android.webkit.WebResourceError
import android.webkit.WebResourceRequest
import android.webkit.WebResourceResponse
import android.webkit.WebView
import android.webkit.WebViewClient
import android.widget.FrameLayout
import android.widget.TextView
import androidx.activity.ComponentActivity
import androidx.activity.SystemBarStyle
import androidx.activity.addCallback
import androidx.activity.enableEdgeToEdge
import androidx.activity.result.ActivityResult
import androidx.activity.result.contract.ActivityResultContracts.RequestMultiplePermissions
import androidx.activity.result.contract.ActivityResultContracts.StartActivityForResult
import androidx.core.content.ContextCompat
import androidx.core.content.FileProvider
import androidx.core.graphics.Insets
import androidx.core.view.ViewCompat
import androidx.core.view.WindowInsetsCompat
import androidx.core.view.WindowInsetsCompat.Type
import androidx.webkit.JavaScriptReplyProxy
import androidx.webkit.WebViewCompat
import androidx.webkit.WebViewFeature
import java.io.File
import kotlin.concurrent.thread
import kotlin.math.max
import kotlin.math.min
import kotlin.math.roundToInt
import org.json.JSONObject

private const val ORIGIN = "https://app.example.com"

/** The greatest length of a photo's shorter side, in px, that the page makes use of. */
private const val SHORTER_SIDE = 1440f

/**
 * Shows the app's page, and gives it what a web view has only with its phone app's help. Nothing here ever calls
 * `WebView.pauseTimers`, which would stop messages and calls in the background.
 */
class MainActivity : ComponentActivity() {
  private lateinit var around: FrameLayout
  private var web: WebView? = null
  private val answers = Answers(this)

  /** The way to the loaded page, which is there from its first message on. */
  private var page: JavaScriptReplyProxy? = null
  private val untold = ArrayDeque<String>()

  override fun onCreate(savedInstanceState: Bundle?) {
    super.onCreate(savedInstanceState)
    val bars = SystemBarStyle.light(Color.TRANSPARENT, Color.BLACK)
    enableEdgeToEdge(bars, bars)
    around = FrameLayout(this)
    around.setBackgroundColor(Color.WHITE)
    setContentView(around)
    // Older web views don't tell the page how high the bars and the keyboard are, so the room for them is left here.
    // Newer ones are told that there are none: CONSUMED would tell them nothing.
    ViewCompat.setOnApplyWindowInsetsListener(around) { view, insets ->
      val kinds = Type.systemBars() or Type.displayCutout() or Type.ime()
      val taken = insets.getInsets(kinds)
      view.setPadding(taken.left, taken.top, taken.right, taken.bottom)
      WindowInsetsCompat.Builder(insets).setInsets(kinds, Insets.NONE).build()
    }
    onBackPressedDispatcher.addCallback(this) { goBack() }
    open()
    // An activity that comes back from the list of recent apps still has the intent of an old tap.
    val isOld = savedInstanceState != null || intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY != 0
    if (!isOld) tellTap(intent)
  }

  override fun onNewIntent(intent: Intent) {
    super.onNewIntent(intent)
    tellTap(intent)
  }

  override fun onConfigurationChanged(newConfig: Configuration) {
    super.onConfigurationChanged(newConfig)
    web?.let(::setLetters)
  }

  private val unfocused = ArrayDeque<() -> Unit>()

  /** The clipboard is open only to the app with the focus, which comes a moment after the page has come to light. */
  fun whenFocused(work: () -> Unit) {
    if (hasWindowFocus()) work() else unfocused.add(work)
  }

  override fun onWindowFocusChanged(hasFocus: Boolean) {
    super.onWindowFocusChanged(hasFocus)
    while (hasFocus && unfocused.isNotEmpty()) unfocused.removeFirst()()
  }

  override fun onDestroy() {
    close()
    super.onDestroy()
  }

  /** Says something to the page, which hears it once it has started. */
  fun tell(message: JSONObject) {
    page?.postMessage(message.toString()) ?: untold.add(message.toString())
  }

  private fun tellTap(intent: Intent) {
    val payload = intent.getStringExtra(PAYLOAD) ?: return
    tell(JSONObject().put("channel", "native_notification_events").put("event", payload))
  }

  /** `WebView.goBack` would pass over whatever has opened before the first touch. */
  private fun goBack() {
    val view = web
    if (view == null || view.copyBackForwardList().currentIndex <= 0) moveTaskToBack(true)
    else view.evaluateJavascript("history.back()", null)
  }

  private fun open() {
    close()
    // A new page knows none of the pictures that were taken for an earlier one.
    cameraFiles.listFiles()?.forEach { it.delete() }
    val view = WebView(this)
    web = view
    view.settings.javaScriptEnabled = true
    view.settings.domStorageEnabled = true
    // Otherwise an incoming call may not ring.
    view.settings.mediaPlaybackRequiresUserGesture = false
    // Without this word the service takes the phone app for a browser, where WeChat and Alipay can't take a payment.
    view.settings.userAgentString += " PhoneApp"
    setLetters(view)
    view.webViewClient = Client()
    view.webChromeClient = Chrome()
    // Where this is missing the page says that the web view is too old.
    if (WebViewFeature.isFeatureSupported(WebViewFeature.WEB_MESSAGE_LISTENER)) {
      WebViewCompat.addWebMessageListener(view, "phoneApp", setOf(ORIGIN)) { _, message, _, isMainFrame, reply ->
        if (isMainFrame) {
          page = reply
          answers.take(JSONObject(message.data!!)) { reply.postMessage(it.toString()) }
          while (untold.isNotEmpty()) reply.postMessage(untold.removeFirst())
        }
      }
    }
    around.addView(view)
    view.loadUrl("$ORIGIN/?phone=android")
  }

  /** A web view that is only dropped may go on unseen, with microphone and camera. */
  private fun close() {
    page = null
    around.removeAllViews()
    web?.destroy()
    web = null
  }

  /** The page's letters follow the system's size. By `textZoom` older web views would cut off prices. */
  private fun setLetters(view: WebView) {
    view.settings.textZoom = 100
    view.settings.defaultFontSize = (16 * resources.configuration.fontScale).roundToInt()
  }

  /** The web view's own page for errors has no button. */
  private fun showUnreachable() {
    close()
    val text = TextView(this)
    text.text = "无法连接，点击重试"
    text.gravity = Gravity.CENTER
    text.setOnClickListener { open() }
    around.addView(text)
  }

  private inner class Client : WebViewClient() {
    /** A page that loads itself anew hears nothing until its first message. */
    override fun onPageStarted(view: WebView, url: String, icon: Bitmap?) {
      page = null
    }

    override fun onReceivedError(view: WebView, request: WebResourceRequest, error: WebResourceError) {
      if (request.isForMainFrame) around.post { showUnreachable() }
    }

    override fun onReceivedHttpError(view: WebView, request: WebResourceRequest, response: WebResourceResponse) {
      if (request.isForMainFrame) around.post { showUnreachable() }
    }

    /** A link that would open another app leaves its web page in place. Pages have frames with "data" and "blob". */
    override fun shouldOverrideUrlLoading(view: WebView, request: WebResourceRequest) =
      request.url.scheme !in listOf("http", "https", "data", "blob")

    /** Without it the phone app would end together with the page. */
    override fun onRenderProcessGone(view: WebView, detail: RenderProcessGoneDetail): Boolean {
      open()
      return true
    }
  }

  private inner class Chrome : WebChromeClient() {
    /** Otherwise a grey picture with a button stands where a film, or the other's picture in a call, is yet to come. */
    override fun getDefaultVideoPoster(): Bitmap = Bitmap.createBitmap(1, 1, Bitmap.Config.ARGB_8888)

    override fun onPermissionRequest(request: PermissionRequest) {
      val wanted = request.resources.mapNotNull {
        when (it) {
          PermissionRequest.RESOURCE_AUDIO_CAPTURE -> RECORD_AUDIO
          PermissionRequest.RESOURCE_VIDEO_CAPTURE -> CAMERA
          else -> null
        }
      }
      val isOwn = request.origin.toString().removeSuffix("/") == ORIGIN
      if (!isOwn || wanted.size < request.resources.size) return request.deny()
      ask(wanted) {
        if (wanted.all(::isGranted)) {
          CallService.start(this@MainActivity)
          request.grant(request.resources)
        } else request.deny()
      }
    }

    override fun onGeolocationPermissionsShowPrompt(origin: String, callback: GeolocationPermissions.Callback) {
      if (origin.removeSuffix("/") != ORIGIN) return callback.invoke(origin, false, false)
      val either = listOf(ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION)
      // Who has allowed the rough position alone would be asked for the exact one each time.
      if (either.any(::isGranted)) return callback.invoke(origin, true, false)
      ask(either) { callback.invoke(origin, either.any(::isGranted), false) }
    }

    override fun onShowFileChooser(
      view: WebView,
      callback: ValueCallback<Array<Uri>>,
      params: FileChooserParams,
    ): Boolean {
      giveFiles(null)
      files = callback
      if (!params.isCaptureEnabled) choose(intentToChoose(params))
      // Android lets no app open the camera that names this permission and doesn't have it.
      else ask(listOf(CAMERA)) { if (isGranted(CAMERA)) choose(intentToCapture(params)) else giveFiles(null) }
      return true
    }
  }

  private var files: ValueCallback<Array<Uri>>? = null
  private var shot: Uri? = null
  private val cameraFiles by lazy { File(cacheDir, "camera") }
  private val choosing = registerForActivityResult(StartActivityForResult()) { giveFiles(chosenFiles(it)) }

  private fun choose(intent: Intent) {
    try {
      choosing.launch(intent)
    } catch (error: ActivityNotFoundException) {
      giveFiles(null)
    }
  }

  /** Null says that nothing was chosen: without an answer the page could never choose again. */
  private fun giveFiles(chosen: Array<Uri>?) {
    val waiting = files ?: return
    files = null
    shot = null
    if (chosen == null) return waiting.onReceiveValue(null)
    thread {
      val given = Array(chosen.size) { readable(chosen[it]) }
      runOnUiThread { waiting.onReceiveValue(given) }
    }
  }

  /** Many phones save photos as HEIC, which no web view decodes. What Android can't decode either stays as it is. */
  private fun readable(file: Uri): Uri {
    if (Build.VERSION.SDK_INT < 28) return file
    return runCatching {
      val photo = ImageDecoder.decodeBitmap(ImageDecoder.createSource(contentResolver, file)) { decoder, info, _ ->
        // This is read from the photo itself: `getType` goes by its name, which may end in "jpg".
        check(info.mimeType == "image/heif")
        val size = info.size
        val shrink = max(1f, min(size.width, size.height) / SHORTER_SIDE)
        decoder.allocator = ImageDecoder.ALLOCATOR_SOFTWARE
        decoder.setTargetSize((size.width / shrink).roundToInt(), (size.height / shrink).roundToInt())
      }
      val copy = newFile(".jpg")
      copy.outputStream().use { check(photo.compress(Bitmap.CompressFormat.JPEG, 90, it)) }
      // The page knows a photo that is chosen again by its name, its size and its time.
      copy.setLastModified(1000)
      addressOf(copy, "${file.hashCode()}.jpg")
    }.getOrDefault(file)
  }

  /** `FileChooserParams.createIntent` knows no camera, and in older web views only one kind of file. */
  private fun intentToChoose(params: WebChromeClient.FileChooserParams): Intent {
    val types = params.acceptTypes.filter { "/" in it }
    val intent = Intent(Intent.ACTION_GET_CONTENT).addCategory(Intent.CATEGORY_OPENABLE)
    intent.type = types.singleOrNull() ?: "*/*"
    if (types.size > 1) intent.putExtra(Intent.EXTRA_MIME_TYPES, types.toTypedArray())
    val isMultiple = params.mode == WebChromeClient.FileChooserParams.MODE_OPEN_MULTIPLE
    return intent.putExtra(Intent.EXTRA_ALLOW_MULTIPLE, isMultiple)
  }

  private fun intentToCapture(params: WebChromeClient.FileChooserParams): Intent {
    val isFilm = params.acceptTypes.any { it.startsWith("video/") }
    shot = addressOf(newFile(if (isFilm) ".mp4" else ".jpg"))
    return Intent(if (isFilm) MediaStore.ACTION_VIDEO_CAPTURE else MediaStore.ACTION_IMAGE_CAPTURE)
      .putExtra(MediaStore.EXTRA_OUTPUT, shot)
      // Without them the camera may not write there, from Android 18 on.
      .addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION or Intent.FLAG_GRANT_WRITE_URI_PERMISSION)
  }

  private fun newFile(ending: String): File {
    cameraFiles.mkdirs()
    return File.createTempFile("camera", ending, cameraFiles)
  }

  private fun addressOf(file: File, name: String = file.name): Uri =
    FileProvider.getUriForFile(this, "$packageName.files", file, name)

  private fun chosenFiles(result: ActivityResult): Array<Uri>? {
    if (result.resultCode != RESULT_OK) return null
    shot?.let { return arrayOf(it) }
    // Several files come as a clip, which `FileChooserParams.parseResult` doesn't read.
    val clip = result.data?.clipData ?: return result.data?.data?.let { arrayOf(it) }
    return Array(clip.itemCount) { clip.getItemAt(it).uri }
  }

  private class Question(val permissions: List<String>, val answered: () -> Unit)

  private val questions = ArrayDeque<Question>()
  private val asking = registerForActivityResult(RequestMultiplePermissions()) { endQuestion() }

  /** Asks the user for permissions. Android refuses a question while another one is open, so they take turns. */
  fun ask(permissions: List<String>, answered: () -> Unit) {
    // A call that has lost its microphone opens it again while the user is elsewhere, and hears of no question there.
    if (permissions.all(::isGranted)) return answered()
    questions.add(Question(permissions, answered))
    if (questions.size == 1) asking.launch(permissions.toTypedArray())
  }

  private fun endQuestion() {
    val question = questions.removeFirstOrNull()
    questions.firstOrNull()?.let { asking.launch(it.permissions.toTypedArray()) }
    question?.answered?.invoke()
  }

  fun isGranted(permission: String): Boolean =
    ContextCompat.checkSelfPermission(this, permission) == PERMISSION_GRANTED

  companion object {
    /** What a notification brings along, in the intent of its tap. */
    const val PAYLOAD = "payload"
  }
}
