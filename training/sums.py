#!/usr/bin/python3
"""Writes the sums of what was learned, by which the application knows whether a file is damaged. README.md tells when."""
import hashlib
import pathlib

LEARNED = ('reader.onnx', 'vocabulary.txt', 'asking-words.txt', 'signs.txt', 'trust.bin', 'fits.onnx')


def write_sums(folder):
    """A line for each file that is there, as `sha256sum` writes and checks them."""
    files = [folder / name for name in LEARNED if (folder / name).exists()]
    sums = [f'{hashlib.sha256(file.read_bytes()).hexdigest()}  {file.name}\n' for file in files]
    (folder / 'sums.txt').write_text(''.join(sums), encoding='utf8')


if __name__ == '__main__':
    write_sums(pathlib.Path(__file__).resolve().parent.parent / 'data/reader')
