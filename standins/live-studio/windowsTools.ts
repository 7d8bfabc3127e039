/** What the tools of Windows print about LIVE Studio, as recorded there. */

const NONE = 'INFO: No tasks are running which match the specified criteria.\r\n';

/** The process ids that they name: LIVE Studio's main one, and two that belong to it. */
const ids = (pid: number) => [pid, pid + 4, pid + 12];

export function printTaskList(pid: number | undefined, asTable: boolean): string {
  if (pid === undefined) return NONE;
  return ids(pid)
    .map((id) =>
      asTable
        ? `"TikTok LIVE Studio.exe","${id}","Console","1","152.348 K"`
        : `TikTok LIVE Studio.exe      ${String(id).padStart(8)} Console                    1    152.348 K`,
    )
    .join('\r\n')
    .concat('\r\n');
}

export function printListeners(pid: number | undefined, port: number | undefined): string {
  const own =
    pid === undefined || port === undefined
      ? []
      : [`  TCP    127.0.0.1:${port}        0.0.0.0:0              LISTENING       ${pid}`];
  return [
    '',
    'Active Connections',
    '',
    '  Proto  Local Address          Foreign Address        State           PID',
    '  TCP    0.0.0.0:135            0.0.0.0:0              LISTENING       1104',
    ...own,
    '  TCP    127.0.0.1:5354         0.0.0.0:0              LISTENING       3920',
    '  TCP    192.168.1.20:50412     20.198.118.190:443     ESTABLISHED     7724',
    '',
  ].join('\r\n');
}

/** Which program a command for PowerShell starts, and with which port. */
export function readStart(command: string) {
  const [, executable] = /-FilePath '((?:[^']|'')+)'/.exec(command) ?? [];
  const [, port] = /--remote-debugging-port=(\d+)/.exec(command) ?? [];
  return executable && { executable: executable.replaceAll("''", "'"), port: Number(port) };
}

/** Which windows a command for PowerShell resizes: by the markers in their titles. */
export function readResize(command: string) {
  const [, list = '', width, height] =
    /ResizeAll\(\[string\[\]\]@\(([^)]*)\), (\d+), (\d+)\)$/.exec(command) ?? [];
  const markers = [...list.matchAll(/'(\w+)'/g)].map(([, marker = '']) => marker);
  return { markers, width: Number(width), height: Number(height) };
}
