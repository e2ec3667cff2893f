import { chooseServer } from "@/actions/session/general";
import { readAppCredentials } from "@/client/storedSession";
import { AppConfig } from "@/constants/appConfig";
import { General } from "@/constants/general";
import { fillPlaceholder, type MessageId } from "@/i18n/formatter";
import { english, getTranslations, loadTranslations } from "@/i18n/translations";
import type { AppStateStatus } from "@/platform/appState";
import { PreferenceBucket } from "@/platform/deviceStorage";
import { ManagedConfigModule, type ManagedConfig } from "@/platform/managedConfig";
import { StoreHolder } from "@/store/storeHolder";
import { getCurrentLocale } from "@/store/users/selectors";
import { handleLoginIdChanged, setServerUrl } from "@/store/views/actions";
import { alertMissingScreenLock } from "@/ui/kit/dialogs/alertMissingScreenLock";

const DEFAULT_VENDOR = "QEL";

/** Applies the administrator's settings on managed phones. On other phones, it changes nothing and asks for nothing. */
export class ManagedConfiguration {
  /** Whether a configuration was found at least once in this process. */
  enabled = false;
  inAppPinCode = false;
  blurApplicationScreen = false;
  vendor: string | null = null;
  emmServerUrl: string | null = null;
  emmUsername: string | null = null;

  /** The lifecycle handler sets this and `inBackgroundSince`. */
  previousAppState: AppStateStatus | null = null;
  inBackgroundSince: number | null = null;

  private performingAuthentication = false;

  async handleManagedConfig(): Promise<true> {
    if (this.performingAuthentication) return true;
    const dispatch = StoreHolder.store?.dispatch;
    if (AppConfig.AutoSelectServerUrl) dispatch?.(setServerUrl(AppConfig.DefaultServerUrl));

    // When the configuration cannot be read, the previous one stays and the app still starts.
    const config = await ManagedConfigModule.getConfig().catch(() => ({}) as ManagedConfig);
    if (!Object.keys(config).length) return true;

    this.enabled = true;
    this.inAppPinCode = config.inAppPinCode === "true";
    this.blurApplicationScreen = config.blurApplicationScreen === "true";
    this.vendor = config.vendor || DEFAULT_VENDOR;
    this.emmServerUrl = config.serverUrl ?? null;
    const hasSession = !!(await readAppCredentials());
    if (!hasSession) this.emmUsername = config.username ?? null;
    if (this.blurApplicationScreen) void ManagedConfigModule.blurAppScreen(true);
    if (this.emmServerUrl && !hasSession) dispatch?.(chooseServer(this.emmServerUrl));
    if (this.emmUsername) dispatch?.(handleLoginIdChanged(this.emmUsername));
    return true;
  }

  /** Returns the server for users without a session. A session keeps its own server. */
  getServerUrl = (): string => this.emmServerUrl || AppConfig.DefaultServerUrl;

  /** Returns whether the user may continue; otherwise the app quits. Without `prompt`, only checks the screen lock. */
  async handleAuthentication(prompt = true): Promise<boolean> {
    this.performingAuthentication = true;
    const passed = await this.check(prompt).catch(() => false);
    if (passed) this.performingAuthentication = false;
    else ManagedConfigModule.quitApp();
    return passed;
  }

  private async check(prompt: boolean): Promise<boolean> {
    const getText = await this.getTexts();
    if (!(await ManagedConfigModule.isDeviceSecure())) {
      // When the user returns from the settings, a new check starts.
      await alertMissingScreenLock(getText);
      return false;
    }
    await PreferenceBucket.setPreference("emm", this.vendor ?? DEFAULT_VENDOR);
    if (prompt) await this.authenticate(getText("mobile.managed.secured_by"));
    return true;
  }

  /**
   * Android may ask for the passcode on a separate screen, which sends the app to the background. When the user returns
   * from there, the app must not ask again, however long it took.
   */
  private async authenticate(reason: string): Promise<void> {
    await ManagedConfigModule.authenticate(reason);
    this.inBackgroundSince = null;
  }

  private async getTexts(): Promise<(id: MessageId) => string> {
    const state = StoreHolder.store?.getState();
    const locale = state ? getCurrentLocale(state) : General.DEFAULT_LOCALE;
    // The texts are read only once, so the translations must already be loaded.
    await loadTranslations(locale);
    const table = getTranslations(locale);
    const vendor = this.vendor ?? DEFAULT_VENDOR;
    return (id) => fillPlaceholder(table[id] ?? english[id] ?? id, "vendor", vendor);
  }
}

/** The only instance in this process. */
export const ManagedConfigHandler = new ManagedConfiguration();
