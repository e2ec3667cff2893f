interface ChannelProps {
  channelId?: string;
  currentChannelId?: string;
  channel?: { id?: string };
}

/** The channel that a screen was opened for. */
export function getChannelIdOfProps(props: object | undefined): string | undefined {
  const { channelId, currentChannelId, channel } = (props ?? {}) as ChannelProps;
  return channelId ?? currentChannelId ?? channel?.id;
}

/** State that lives as long as the process and is never stored. */
class ProcessState {
  deviceToken: string | null = null;
  currentServerUrl: string | null = null;

  /** Shown screens, the one that appeared last first. */
  navigationComponentIdStack: string[] = [];
  /** The props that each shown screen was opened with. */
  allNavigationPassProps: Record<string, object | undefined> = {};

  getNavigationTopComponentId(): string | undefined {
    return this.navigationComponentIdStack[0];
  }

  /** Whether the screen is visible: it is open and nothing covers it. */
  isShown(componentId: string): boolean {
    return this.navigationComponentIdStack.includes(componentId);
  }

  addNavigationComponentId(componentId: string, passProps: object) {
    this.navigationComponentIdStack = [
      componentId,
      ...this.navigationComponentIdStack.filter((id) => id !== componentId),
    ];
    this.allNavigationPassProps[componentId] = passProps;
  }

  removeNavigationComponentId(componentId: string) {
    if (!this.isShown(componentId)) return;
    this.navigationComponentIdStack = this.navigationComponentIdStack.filter((id) => id !== componentId);
    delete this.allNavigationPassProps[componentId];
  }

  /** The first of these channels that a shown screen displays. */
  getComponentIdByPropsChannelId(channelIds: Record<string, boolean | undefined>): string | null {
    for (const componentId of this.navigationComponentIdStack) {
      const channelId = getChannelIdOfProps(this.allNavigationPassProps[componentId]);
      if (channelId !== undefined && channelIds[channelId]) return channelId;
    }
    return null;
  }
}

export const RuntimeState = new ProcessState();
