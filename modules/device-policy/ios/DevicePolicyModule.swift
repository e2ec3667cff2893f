import ExpoModulesCore

private let changed = "onManagedConfigChange"
private let managedConfigKey = "com.apple.configuration.managed"

public class DevicePolicyModule: Module {
  private var observer: NSObjectProtocol?
  private var lastConfig: [String: String] = [:]

  public func definition() -> ModuleDefinition {
    Name("DevicePolicy")
    Events(changed)

    OnCreate {
      CrashNote.keep()
      makeStoreFolder()
    }
    OnStartObserving { self.listen() }
    OnStopObserving { self.stop() }
    OnDestroy { self.stop() }

    AsyncFunction("getManagedConfig") { () -> [String: String] in
      return readManagedConfig()
    }

    Function("exitApp") { () -> Void in
      exit(0)
    }

    Function("takeNativeCrash") { () -> String? in
      return CrashNote.take()
    }

    // The share extension reads and writes the same container.

    AsyncFunction("getPreference") { (name: String) -> String? in
      return try sharedDefaults().string(forKey: name)
    }

    AsyncFunction("setPreference") { (name: String, value: String) in
      try sharedDefaults().set(value, forKey: name)
    }

    AsyncFunction("removePreference") { (name: String) in
      try sharedDefaults().removeObject(forKey: name)
    }

    AsyncFunction("writeSharedFile") { (name: String, content: String) in
      let file = try sharedFile(name)
      try Data(content.utf8).write(to: file, options: [.atomic, .completeFileProtectionUntilFirstUserAuthentication])
      // An atomic write creates a new file, which is not yet excluded from backups.
      try keepOutOfBackup(file)
    }

    AsyncFunction("removeSharedFile") { (name: String) in
      let file = try sharedFile(name)
      if FileManager.default.fileExists(atPath: file.path) {
        try FileManager.default.removeItem(at: file)
      }
    }
  }

  private func listen() {
    guard observer == nil else { return }
    lastConfig = readManagedConfig()
    // The system reports changes of all settings, including the app's own ones.
    observer = NotificationCenter.default.addObserver(
      forName: UserDefaults.didChangeNotification, object: nil, queue: .main
    ) { [weak self] _ in
      guard let self else { return }
      let config = readManagedConfig()
      guard config != self.lastConfig else { return }
      self.lastConfig = config
      self.sendEvent(changed)
    }
  }

  private func stop() {
    if let observer { NotificationCenter.default.removeObserver(observer) }
    observer = nil
  }
}

private func readManagedConfig() -> [String: String] {
  let config = UserDefaults.standard.dictionary(forKey: managedConfigKey) ?? [:]
  return config.mapValues { value in
    // A switch is a number here, and would become "1".
    if let number = value as? NSNumber, CFGetTypeID(number) == CFBooleanGetTypeID() {
      return number.boolValue ? "true" : "false"
    }
    return "\(value)"
  }
}

/// Excludes a file from backups, because messages must stay on the phone.
private func keepOutOfBackup(_ url: URL) throws {
  var item = url
  var values = URLResourceValues()
  values.isExcludedFromBackup = true
  try item.setResourceValues(values)
}

/// Creates the folder before the app first stores messages in it, so that no backup contains them.
private func makeStoreFolder() {
  let folder = FileManager.default.urls(for: .documentDirectory, in: .userDomainMask)[0].appendingPathComponent("mmkv")
  try? FileManager.default.createDirectory(at: folder, withIntermediateDirectories: true)
  try? keepOutOfBackup(folder)
}

private struct NoSharedContainerException: Error, CustomStringConvertible {
  let description = "The app has no container that it shares with its extensions."
}

private struct InvalidNameException: Error, CustomStringConvertible {
  let description = "The name of a shared file must be a single part of a path."
}

private var groupId: String {
  "group.\(Bundle.main.bundleIdentifier ?? "")"
}

private func sharedDefaults() throws -> UserDefaults {
  guard let defaults = UserDefaults(suiteName: groupId) else { throw NoSharedContainerException() }
  return defaults
}

private func sharedFile(_ name: String) throws -> URL {
  guard !name.isEmpty, name != ".", name != "..", !name.contains("/") else { throw InvalidNameException() }
  guard let folder = FileManager.default.containerURL(forSecurityApplicationGroupIdentifier: groupId) else {
    throw NoSharedContainerException()
  }
  return folder.appendingPathComponent(name)
}

/// Writes down the exception that ends the app, for the next start.
private enum CrashNote {
  static let file = FileManager.default.urls(for: .cachesDirectory, in: .userDomainMask)[0]
    .appendingPathComponent("last-crash.txt")
  private static var isKept = false
  private static var previous: NSUncaughtExceptionHandler?

  /// Installs the exception handler, but only once per process: the script can restart within the process.
  static func keep() {
    guard !isKept else { return }
    isKept = true
    previous = NSGetUncaughtExceptionHandler()
    NSSetUncaughtExceptionHandler { exception in
      let text = "\(exception.name.rawValue): \(exception.reason ?? "")\n\(exception.callStackSymbols.joined(separator: "\n"))"
      try? text.write(to: CrashNote.file, atomically: true, encoding: .utf8)
      CrashNote.previous?(exception)
    }
  }

  static func take() -> String? {
    guard let text = try? String(contentsOf: file, encoding: .utf8) else { return nil }
    try? FileManager.default.removeItem(at: file)
    return text
  }
}
