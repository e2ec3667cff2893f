package expo.modules.devicepolicy

import android.content.BroadcastReceiver
import android.content.Context
import android.content.Intent
import android.content.IntentFilter
import android.content.RestrictionsManager
import android.os.Process
import android.view.WindowManager.LayoutParams.FLAG_SECURE
import androidx.core.content.ContextCompat
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import me.leolin.shortcutbadger.ShortcutBadger

private const val CHANGED = "onManagedConfigChange"

class DevicePolicyModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  private var receiver: BroadcastReceiver? = null

  override fun definition() = ModuleDefinition {
    Name("DevicePolicy")
    Events(CHANGED)

    OnCreate { CrashNote.keep(CrashNote.file(context)) }
    OnStartObserving { listen() }
    OnStopObserving { stop() }
    OnDestroy { stop() }

    AsyncFunction("getManagedConfig") {
      val manager = context.getSystemService(Context.RESTRICTIONS_SERVICE) as RestrictionsManager
      val restrictions = manager.applicationRestrictions
      // Management consoles send switches as booleans, whatever type was declared.
      restrictions.keySet().mapNotNull { key -> restrictions.get(key)?.let { key to it.toString() } }.toMap()
    }

    Function("exitApp") {
      appContext.currentActivity?.finishAndRemoveTask()
      // The process would survive its activity, and anyone who returned to it would find the app open.
      Process.killProcess(Process.myPid())
    }

    AsyncFunction("hideScreen") { on: Boolean ->
      appContext.throwingActivity.window.setFlags(if (on) FLAG_SECURE else 0, FLAG_SECURE)
    }.runOnQueue(Queues.MAIN)

    // expo-notifications does not report a count of 0 to the launcher, so the last number would stay on the icon.
    AsyncFunction("removeBadge") { ShortcutBadger.removeCount(context) }

    Function("takeNativeCrash") {
      CrashNote.take(CrashNote.file(context))
    }
  }

  private fun listen() {
    if (receiver != null) return
    val created = object : BroadcastReceiver() {
      override fun onReceive(context: Context, intent: Intent) = sendEvent(CHANGED)
    }
    val filter = IntentFilter(Intent.ACTION_APPLICATION_RESTRICTIONS_CHANGED)
    ContextCompat.registerReceiver(context, created, filter, ContextCompat.RECEIVER_NOT_EXPORTED)
    receiver = created
  }

  private fun stop() {
    receiver?.let { appContext.reactContext?.unregisterReceiver(it) }
    receiver = null
  }
}

/** Writes down the exception that ends the app, for the next start. */
private object CrashNote {
  private var isKept = false

  fun file(context: Context) = File(context.noBackupFilesDir, "last-crash.txt")

  /** Installs the exception handler, but only once per process: the script can restart within the process. */
  @Synchronized
  fun keep(file: File) {
    if (isKept) return
    isKept = true
    val system = Thread.getDefaultUncaughtExceptionHandler()
    Thread.setDefaultUncaughtExceptionHandler { thread, error ->
      runCatching { file.writeText("${thread.name}: ${error.stackTraceToString()}") }
      system?.uncaughtException(thread, error)
    }
  }

  fun take(file: File): String? = runCatching { file.readText() }.getOrNull()?.also { file.delete() }
}
