import type { MessageTable } from "../formatter";

/** Serves every locale that has no table of its own. */
const table: MessageTable = {
  "channel_modal.cancel": "Cancel",
  "mobile.android.photos_permission_denied_description":
    "Upload photos to your QEL instance or save them to your device. Open Settings to grant QEL Read and Write access to your photo library.",
  "mobile.android.photos_permission_denied_title": "{applicationName} would like to access your photos",
  "mobile.commands.error_title": "Error Executing Command",
  "mobile.emoji_picker.activity": "ACTIVITY",
  "mobile.emoji_picker.foods": "FOODS",
  "mobile.emoji_picker.nature": "NATURE",
  "mobile.emoji_picker.objects": "OBJECTS",
  "mobile.emoji_picker.people": "PEOPLE",
  "mobile.emoji_picker.recent": "RECENTLY USED",
  "mobile.emoji_picker.symbols": "SYMBOLS",
  "mobile.error_handler.button": "Relaunch",
  "mobile.error_handler.description":
    "\nTap relaunch to open the app again. After restart, you can report the problem from the settings menu.\n",
  "mobile.error_handler.title": "Unexpected error occurred",
  "mobile.extension.authentication_required": "Authentication required: Please first login using the app.",
  "mobile.extension.enterprise_required": "You must belong to a team before you can share files.",
  "mobile.extension.file_error": "There was an error reading the file to be shared.\nPlease try again.",
  "mobile.extension.file_limit": "Sharing is limited to a maximum of 5 files.",
  "mobile.extension.max_file_size": "File attachments shared in QEL must be less than {size}.",
  "mobile.extension.permission": "QEL needs access to the device storage to share files.",
  "mobile.ios.photos_permission_denied_description":
    "Upload photos and videos to your QEL instance or save them to your device. Open Settings to grant QEL Read and Write access to your photo and video library.",
  "mobile.ios.photos_permission_denied_title": "{applicationName} would like to access your photos",
  "mobile.managed.blocked_by": "Blocked by {vendor}",
  "mobile.managed.exit": "Exit",
  "mobile.managed.not_secured.android": "This device must be secured with a screen lock to use QEL.",
  "mobile.managed.not_secured.ios":
    "This device must be secured with a passcode to use QEL.\n\nGo to Settings > Face ID & Passcode.",
  "mobile.managed.not_secured.ios.touchId":
    "This device must be secured with a passcode to use QEL.\n\nGo to Settings > Touch ID & Passcode.",
  "mobile.managed.secured_by": "Secured by {vendor}",
  "mobile.managed.settings": "Go to settings",
  "mobile.markdown.code.copy_code": "Copy Code",
  "mobile.markdown.code.plusMoreLines": "+{count, number} more {count, plural, one {line} other {lines}}",
  "mobile.markdown.image.too_large":
    "This image is larger than {maxWidth} x {maxHeight} and cannot be shown:",
  "mobile.markdown.link.copy_url": "Copy URL",
  "mobile.message_length.message": "Your current message is too long. Current character count: {count}/{max}",
  "mobile.message_length.title": "Message Length",
  "mobile.permission_denied_dismiss": "Don't Allow",
  "mobile.permission_denied_retry": "Settings",
  "mobile.post_message.tip.old_version":
    "The current mobile version is too low to view. Please go to the web version",
  "mobile.routes.code": "{language} Code",
  "mobile.routes.code.noLanguage": "Code",
  "mobile.routes.table": "Table",
  "mobile.routes.tableImage": "Image",
  "mobile.server_link.error.text": "The link could not be found on this server.",
  "mobile.server_link.error.title": "Link Error",
  "mobile.server_upgrade.button": "OK",
  "mobile.share_extension.channel": "Channel",
  "mobile.share_extension.error_close": "Close",
  "mobile.share_extension.error_message": "An error has occurred while using the share extension.",
  "mobile.share_extension.error_title": "Extension Error",
  "mobile.share_extension.message": "Message",
  "mobile.share_extension.no_channel": "Have to select a channel",
  "mobile.share_extension.too_long_message": "Character count: {count}/{max}",
  "mobile.share_extension.too_long_title": "Message is too long",
  "mobile.storage_permission_denied_description":
    "Upload files to your QEL instance. Open Settings to grant QEL Read and Write access to files on this device.",
  "mobile.storage_permission_denied_title": "{applicationName} would like to access your files",
  "mobile.video_playback.failed_description": "An error occurred while trying to play the video.\n",
  "mobile.video_playback.failed_title": "Video playback failed",
};

export default table;
