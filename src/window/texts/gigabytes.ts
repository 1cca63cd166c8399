/** The size of a file as disks are sold: 4.1 for 4,123,456,789 bytes. */
export function gigabytes(bytes: number): string {
  return (bytes / 1e9).toFixed(1)
}
