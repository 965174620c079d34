const KIB = 1024;
const MIB = KIB * KIB;

/** "512 B", "1.5 KB", "20 KB", "5.0 MB" */
export function formatFileSize(bytes: number): string {
  if (bytes < KIB) return `${bytes} B`;
  if (bytes < MIB) return `${(bytes / KIB).toFixed(bytes < 10 * KIB ? 1 : 0)} KB`;
  return `${(bytes / MIB).toFixed(1)} MB`;
}
