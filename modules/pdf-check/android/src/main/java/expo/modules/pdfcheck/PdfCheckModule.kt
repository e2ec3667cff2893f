package expo.modules.pdfcheck

import android.graphics.pdf.PdfRenderer
import android.os.ParcelFileDescriptor
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File

/** Checks a document before it is shown, because the viewer crashes the app if the document needs a password. */
class PdfCheckModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("PdfCheck")

    AsyncFunction("canDraw") { path: String -> runCatching { hasPages(File(path)) }.getOrDefault(false) }
  }

  private fun hasPages(file: File): Boolean =
    ParcelFileDescriptor.open(file, ParcelFileDescriptor.MODE_READ_ONLY).use { content ->
      PdfRenderer(content).use { it.pageCount > 0 }
    }
}
