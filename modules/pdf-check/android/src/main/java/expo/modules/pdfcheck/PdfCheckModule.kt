package expo.modules.pdfcheck

import android.graphics.pdf.PdfRenderer
import android.os.ParcelFileDescriptor
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File

/** The viewer ends the app when it is given a document that wants a password. */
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
