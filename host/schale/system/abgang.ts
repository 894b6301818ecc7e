/**
 * Ends this process, whatever still waits in it. Left to itself it would first wait for its threads, and one of them
 * may hang on a drive that never answers, or on a name that nobody knows; only a signal ends it then.
 */
export function prozessBeenden(code = 0): never {
  if (process.getActiveResourcesInfo().some((was) => /^(FSReq|GetAddrInfoReq)/.test(was)))
    // After all that others have left for the end.
    process.once('exit', () => {
      process.removeAllListeners('SIGTERM');
      process.kill(process.pid, 'SIGTERM');
    });
  process.exit(code);
}
