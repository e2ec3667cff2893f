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

/** Applies what the administrator of a managed phone has set. On other phones it changes and asks nothing. */
export class ManagedConfiguration {
  /** A configuration was found at least once in this process. */
  enabled = false;
  inAppPinCode = false;
  blurApplicationScreen = false;
  vendor: string | null = null;
  emmServerUrl: string | null = null;
  emmUsername: string | null = null;

  /** Both are written by the lifecycle handler. */
  previousAppState: AppStateStatus | null = null;
  inBackgroundSince: number | null = null;

  private performingAuthentication = false;

  async handleManagedConfig(): Promise<true> {
    if (this.performingAuthentication) return true;
    const dispatch = StoreHolder.store?.dispatch;
    if (AppConfig.AutoSelectServerUrl) dispatch?.(setServerUrl(AppConfig.DefaultServerUrl));

    // What cannot be read now counts as unchanged, and the app starts.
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

  /** For whoever has no session: a session stays with its own. */
  getServerUrl = (): string => this.emmServerUrl || AppConfig.DefaultServerUrl;

  /** True when the user may go on, false when the app ends. Without `prompt` only the screen lock is checked. */
  async handleAuthentication(prompt = true): Promise<boolean> {
    this.performingAuthentication = true;
    const passed = await this.check(prompt).catch(() => false);
    if (passed) this.performingAuthentication = false;
    else ManagedConfigModule.quitApp();
    return passed;
  }

  private async check(prompt: boolean): Promise<boolean> {
    const texts = await this.getTexts();
    if (!(await ManagedConfigModule.isDeviceSecure())) {
      // From the settings the user comes back to a new check.
      await alertMissingScreenLock(texts);
      return false;
    }
    await PreferenceBucket.setPreference("emm", this.vendor ?? DEFAULT_VENDOR);
    if (prompt) await this.authenticate(texts("mobile.managed.secured_by"));
    return true;
  }

  /**
   * Android may show the passcode in a screen of its own, which sends the app to the background. Coming back
   * from there must not ask again, however long the user took.
   */
  private async authenticate(reason: string): Promise<void> {
    await ManagedConfigModule.authenticate(reason);
    this.inBackgroundSince = null;
  }

  private async getTexts(): Promise<(id: MessageId) => string> {
    const state = StoreHolder.store?.getState();
    const locale = state ? getCurrentLocale(state) : General.DEFAULT_LOCALE;
    // These are read once and not drawn anew.
    await loadTranslations(locale);
    const table = getTranslations(locale);
    const vendor = this.vendor ?? DEFAULT_VENDOR;
    return (id) => fillPlaceholder(table[id] ?? english[id] ?? id, "vendor", vendor);
  }
}

/** The one of this process. */
export const ManagedConfigHandler = new ManagedConfiguration();
