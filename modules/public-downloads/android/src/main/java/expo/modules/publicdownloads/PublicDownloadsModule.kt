package expo.modules.publicdownloads

import android.content.ContentUris
import android.content.ContentValues
import android.content.Context
import android.media.MediaScannerConnection
import android.net.Uri
import android.os.Build
import android.os.Environment
import android.provider.MediaStore
import androidx.annotation.RequiresApi
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import java.io.IOException
import java.io.InputStream

/** Saves files to the app's own folder in the public downloads, where file managers and other apps see them. */
class PublicDownloadsModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  private val folder
    get() = "${Environment.DIRECTORY_DOWNLOADS}/${context.applicationInfo.loadLabel(context.packageManager)}"

  override fun definition() = ModuleDefinition {
    Name("PublicDownloads")

    AsyncFunction("save") { uri: String, name: String, mimeType: String ->
      // The script already makes safe names; this is the last check before the shared storage.
      require(File(name).name == name && name != "." && name != "..") { "Not a file name: $name" }
      val source = Uri.parse(uri)
      val content = context.contentResolver.openInputStream(source) ?: throw IOException("Cannot read $uri")
      content.use {
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q) saveByStore(it, name, mimeType) else saveByPath(it, name)
      }
    }
  }

  @RequiresApi(Build.VERSION_CODES.Q)
  private fun saveByStore(content: InputStream, name: String, mimeType: String): String {
    val resolver = context.contentResolver
    val downloads = MediaStore.Downloads.EXTERNAL_CONTENT_URI
    val former = findFormer(name)
    val values = ContentValues().apply {
      put(MediaStore.Downloads.DISPLAY_NAME, name)
      put(MediaStore.Downloads.RELATIVE_PATH, folder)
      if (mimeType.isNotEmpty()) put(MediaStore.Downloads.MIME_TYPE, mimeType)
      // Hides the file from other apps until it is complete.
      put(MediaStore.Downloads.IS_PENDING, 1)
    }
    val created = resolver.insert(downloads, values) ?: throw IOException("Cannot create a file in the downloads")
    try {
      resolver.openOutputStream(created)?.use { content.copyTo(it) } ?: throw IOException("Cannot write $name")
      former.forEach { resolver.delete(it, null, null) }
      val done = ContentValues().apply {
        put(MediaStore.Downloads.DISPLAY_NAME, name)
        put(MediaStore.Downloads.IS_PENDING, 0)
      }
      resolver.update(created, done, null, null)
    } catch (error: Exception) {
      resolver.delete(created, null, null)
      throw error
    }
    return pathOf(created) ?: "$folder/$name"
  }

  /** Finds earlier copies of a file. Only the app's own entries can be found and deleted. */
  @RequiresApi(Build.VERSION_CODES.Q)
  private fun findFormer(name: String): List<Uri> {
    val downloads = MediaStore.Downloads.EXTERNAL_CONTENT_URI
    val where = "${MediaStore.Downloads.DISPLAY_NAME} = ? AND ${MediaStore.Downloads.RELATIVE_PATH} = ?"
    val columns = arrayOf(MediaStore.Downloads._ID)
    val found = mutableListOf<Uri>()
    context.contentResolver.query(downloads, columns, where, arrayOf(name, "$folder/"), null)?.use {
      while (it.moveToNext()) found.add(ContentUris.withAppendedId(downloads, it.getLong(0)))
    }
    return found
  }

  @RequiresApi(Build.VERSION_CODES.Q)
  private fun pathOf(entry: Uri): String? {
    val columns = arrayOf(MediaStore.Downloads.DATA)
    return context.contentResolver.query(entry, columns, null, null, null)?.use {
      if (it.moveToFirst()) it.getString(0) else null
    }
  }

  private fun saveByPath(content: InputStream, name: String): String {
    @Suppress("DEPRECATION")
    val root = Environment.getExternalStorageDirectory()
    val target = File(File(root, folder).apply { mkdirs() }, name)
    target.outputStream().use { content.copyTo(it) }
    MediaScannerConnection.scanFile(context, arrayOf(target.path), null, null)
    return target.path
  }
}
