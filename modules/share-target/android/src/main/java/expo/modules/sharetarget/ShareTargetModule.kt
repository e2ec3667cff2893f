package expo.modules.sharetarget

import android.app.Activity
import android.content.ContentResolver
import android.content.Intent
import android.net.Uri
import android.provider.OpenableColumns
import androidx.core.content.IntentCompat
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.lang.ref.WeakReference

/**
 * Provides what another app has shared with the activity in front: texts, and files that no other activity may read.
 */
class ShareTargetModule : Module() {
  private var opened: WeakReference<Activity>? = null

  override fun definition() = ModuleDefinition {
    Name("ShareTarget")

    OnActivityEntersForeground {
      appContext.currentActivity?.takeIf { it.intent?.action.orEmpty().startsWith(Intent.ACTION_SEND) }
        ?.let { opened = WeakReference(it) }
    }

    AsyncFunction("getSharedItems") {
      val activity = appContext.throwingActivity
      opened = WeakReference(activity)
      val intent = activity.intent
      val texts = textsOf(intent).map { mapOf("text" to it.toString()) }
      texts + filesOf(intent).map { describe(it, activity.contentResolver, intent.type) }
    }

    // The user can leave the activity open and go to the app itself, which runs in the same script.
    Function("isInFront") { opened?.get().let { it == null || it === appContext.currentActivity } }

    Function("leave") {
      val activity = opened?.get()
      activity?.finish()
      activity != null
    }
  }

  private fun textsOf(intent: Intent): List<CharSequence> =
    intent.getCharSequenceExtra(Intent.EXTRA_TEXT)?.let { listOf(it) }
      ?: intent.getCharSequenceArrayListExtra(Intent.EXTRA_TEXT).orEmpty()

  private fun filesOf(intent: Intent): List<Uri> =
    IntentCompat.getParcelableExtra(intent, Intent.EXTRA_STREAM, Uri::class.java)?.let { listOf(it) }
      ?: IntentCompat.getParcelableArrayListExtra(intent, Intent.EXTRA_STREAM, Uri::class.java).orEmpty()

  private fun describe(file: Uri, resolver: ContentResolver, sharedType: String?) = mapOf(
    "uri" to file.toString(),
    "type" to (resolver.getType(file) ?: sharedType?.takeUnless { "*" in it }),
    // Some apps do not answer queries about the files that they share.
    "name" to runCatching { nameOf(file, resolver) }.getOrNull(),
  )

  private fun nameOf(file: Uri, resolver: ContentResolver): String? =
    resolver.query(file, arrayOf(OpenableColumns.DISPLAY_NAME), null, null, null)?.use {
      if (it.moveToFirst()) it.getString(0) else null
    }
}
