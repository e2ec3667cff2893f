import type { ById, Id } from "@/records/common";
import type { FilterCondition } from "@/records/filters";
import type { Task } from "@/records/tasks";

import { TaskTreeFilter, type FieldTypeMap } from "./taskTreeFilter";

/** A row of a task tree, or of the flat list of tasks that pass a filter. */
export interface TaskTreeEntry {
  type: "Task";
  /** The ids from the root row down to this one, joined by "-": a task under two parents has two rows. */
  key: string;
  taskId: Id;
  depth: number;
  expanded: boolean;
  /** Whether the filter keeps any row below this one. */
  expandable: boolean;
  expandDrawable: boolean;
  watchedDrawable: boolean;
  doorDrawable: boolean;
  draggable?: boolean;
  /** For the guide lines: whether each ancestor, from the top down, is the last of its siblings. */
  lastList?: boolean[];
  /** The paths to the task: names from the top down joined by "/", several paths joined by "，". */
  parentPaths?: string;
}

interface Source {
  taskIds?: readonly Id[];
  tasks?: ById<Task>;
  relations?: ById<Id[]>;
  /** A task must meet all conditions. */
  filterParams?: readonly FilterCondition[];
  fieldTypeMap?: FieldTypeMap;
}

interface TreeSource extends Source {
  expandedKeys?: ReadonlySet<string>;
  expandAll?: boolean;
  draggable?: boolean;
  defaultDepth?: number;
  defaultPrefixKey?: string;
  defaultLastList?: boolean[];
}

interface Level {
  depth: number;
  prefixKey: string;
  lastList: boolean[];
  /** The ids of the ancestors, which stop the walk at a cycle. */
  above: readonly Id[];
}

/** Returns the rows of task trees. A task is kept if it or any task below it passes the filter. */
export function getTaskTree({
  taskIds = [],
  tasks = {},
  relations = {},
  expandedKeys = new Set(),
  fieldTypeMap,
  filterParams = [],
  draggable = false,
  expandAll = false,
  defaultDepth = 0,
  defaultPrefixKey = "",
  defaultLastList = [false],
}: TreeSource) {
  const filter = new TaskTreeFilter(filterParams, fieldTypeMap);
  const items: Record<string, TaskTreeEntry> = {};
  const retainedTasks: Record<Id, Task> = {};
  const retainedTaskRelations: Record<Id, Id[]> = {};

  /** Adds visible rows to `keys`, which is undefined below a collapsed row. Returns the tasks of this level to keep. */
  const walk = (ids: readonly Id[], { depth, prefixKey, lastList, above }: Level, keys?: string[]) =>
    ids.filter((taskId, i) => {
      const task = tasks[taskId];
      if (!task || above.includes(taskId)) return false;
      const key = prefixKey ? `${prefixKey}-${taskId}` : taskId;
      const expanded = expandAll || expandedKeys.has(key);
      const position = keys?.push(key);

      const childIds = relations[taskId] ?? [];
      const childLevel = {
        depth: depth + 1,
        prefixKey: key,
        lastList: [...lastList, i === ids.length - 1],
        above: [...above, taskId],
      };
      const keptIds = childIds.length ? walk(childIds, childLevel, expanded ? keys : undefined) : [];
      const expandable = keptIds.length > 0;
      if (!expandable && !filter.filter(task)) {
        if (position) keys!.length = position - 1;
        return false;
      }

      items[key] = {
        type: "Task",
        key,
        taskId,
        depth,
        expanded,
        expandable,
        expandDrawable: true,
        watchedDrawable: false,
        doorDrawable: depth !== 0,
        draggable: draggable && depth !== 0,
        lastList,
      };
      retainedTasks[taskId] = task;
      if (childIds.length) retainedTaskRelations[taskId] = keptIds;
      return true;
    });

  const itemKeys: string[] = [];
  const rootLevel = {
    depth: defaultDepth,
    prefixKey: defaultPrefixKey,
    lastList: defaultLastList,
    above: [],
  };
  walk(taskIds, rootLevel, itemKeys);
  return { items, itemKeys, retainedTasks, retainedTaskRelations };
}

/** Returns every task of the trees that passes the filter once, with all paths to it. */
export function getTaskFlat({
  taskIds = [],
  tasks = {},
  relations = {},
  fieldTypeMap,
  filterParams = [],
}: Source) {
  const filter = new TaskTreeFilter(filterParams, fieldTypeMap);
  const items: Record<Id, TaskTreeEntry> = {};
  const retainedTasks: Record<Id, Task> = {};
  const itemKeys = new Set<Id>();

  const walk = (ids: readonly Id[], path: string, ancestorIds: readonly Id[]) => {
    for (const taskId of ids) {
      const task = tasks[taskId];
      if (!task || ancestorIds.includes(taskId)) continue;
      const known = items[taskId];
      if (known) known.parentPaths = known.parentPaths ? `${known.parentPaths}，${path}` : path;
      else if (filter.filter(task)) {
        items[taskId] = {
          type: "Task",
          key: taskId,
          taskId,
          depth: 0,
          expanded: false,
          expandable: false,
          expandDrawable: false,
          watchedDrawable: false,
          doorDrawable: false,
          parentPaths: path,
        };
        retainedTasks[taskId] = task;
        itemKeys.add(taskId);
      }
      walk(relations[taskId] ?? [], path ? `${path}/${task.name}` : task.name, [...ancestorIds, taskId]);
    }
  };
  walk(taskIds, "", []);
  return { items, itemKeys, retainedTasks };
}
