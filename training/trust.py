#!/usr/bin/python3
"""Learns from answers that are known to be right or wrong which signs speak for one. README.md tells how."""
import argparse
import json
import os
import pathlib

# The sums are small: more threads would wait for one another.
os.environ['OMP_NUM_THREADS'] = os.environ['OPENBLAS_NUM_THREADS'] = '1'
import numpy as np
import torch
import torch.nn as nn
import torch.nn.functional as F

SEEN_AT_LEAST = 15
HIDDEN = 192
# The writers of plain questions, which count double: what everybody asks must stay right.
PLAIN = {'1', '43'}


def gathered(files):
    """Each answer that was found to a message: the message's place, its signs, whether it is right, whether it is the rules' own."""
    messages, rows = [], []
    for file in files:
        for line in file.read_text(encoding='utf8').splitlines():
            message = json.loads(line)
            place = len(messages)
            messages.append(message)
            rows += [(place, found['signs'], found['isRight'], found['isOwn'], False) for found in message['found']]
            # The rules' own answer is first looked at by itself.
            if 'alone' in message:
                rows.append((place, message['alone']['signs'], message['own'], True, True))
    return messages, rows


def learn(signs, right, counts, names, epochs):
    torch.manual_seed(1)
    np.random.seed(1)
    model = nn.Sequential(nn.Dropout(0.1), nn.Linear(len(names), HIDDEN), nn.ReLU(), nn.Dropout(0.4), nn.Linear(HIDDEN, 1))
    optimizer = torch.optim.AdamW(model.parameters(), lr=2e-3, weight_decay=3e-3)
    order = np.arange(len(signs))
    for epoch in range(epochs):
        optimizer.param_groups[0]['lr'] = 2e-3 * (1 - epoch / epochs) + 1e-5
        np.random.shuffle(order)
        for start in range(0, len(order), 256):
            batch = order[start:start + 256]
            loss = F.binary_cross_entropy_with_logits(model(signs[batch])[:, 0], right[batch], weight=counts[batch])
            optimizer.zero_grad()
            loss.backward()
            optimizer.step()
    return model.eval()


def report(messages, rows, scores):
    """What people would be told, at several thresholds."""
    found = {}
    for (place, _, right, own, first), score in zip(rows, scores):
        if not first:
            found.setdefault(place, []).append((score + 0.05 * own, right))
    firsts = [(score, right) for (_, _, right, _, first), score in zip(rows, scores) if first]
    for least in (0.85, 0.9, 0.95):
        passed = [right for score, right in firsts if score > least]
        print(f'  at first look over {least}: {len(passed) / len(messages):.3f}, of these right {np.mean(passed):.3f}')
    for least in (0.5, 0.6, 0.7, 0.8):
        told = [max(answers) for answers in found.values()]
        right = sum(is_right for score, is_right in told if score >= least)
        wrong = sum(not is_right for score, is_right in told if score >= least)
        offered = sum(max(answers)[0] < least and any(each[1] for each in sorted(answers)[-3:]) for answers in found.values())
        print(f'  {least}: right {right / len(messages):.3f}, offered {offered / len(messages):.3f}, wrong {wrong / len(messages):.3f}')


def main():
    options = argparse.ArgumentParser(description=__doc__)
    options.add_argument('gathered', type=pathlib.Path, help='the folder with what gather.ts has written')
    options.add_argument('out', type=pathlib.Path, help='the file for the result')
    options.add_argument('--test', default='', help='the writers to measure by, who are not learned from: 3,7')
    options.add_argument('--epochs', type=int, default=25)
    chosen = options.parse_args()
    torch.set_num_threads(1)
    messages, rows = gathered(sorted(chosen.gathered.glob('*.jsonl')))
    tests = set(chosen.test.split(','))
    is_test = np.array([messages[row[0]]['writer'] in tests for row in rows])
    counts = {}
    for row, tested in zip(rows, is_test):
        if not tested:
            for name in row[1]:
                counts[name] = counts.get(name, 0) + 1
    names = sorted(name for name, count in counts.items() if count >= SEEN_AT_LEAST)
    places = {name: place for place, name in enumerate(names)}
    table = np.zeros((len(rows), len(names)), 'f4')
    for at, row in enumerate(rows):
        for name, value in row[1].items():
            if name in places:
                table[at, places[name]] = value
    learned = table[~is_test]
    usual, spread = learned.mean(0), learned.std(0) + 0.1
    signs = torch.tensor((table - usual) / spread)
    right = torch.tensor([float(row[2]) for row in rows])
    doubled = torch.tensor([2.0 if messages[row[0]]['writer'] in PLAIN else 1.0 for row in rows])
    model = learn(signs[~is_test], right[~is_test], doubled[~is_test], names, chosen.epochs)
    if is_test.any():
        with torch.no_grad():
            scores = model(signs)[:, 0].sigmoid().numpy()
        tested = sorted({row[0] for row, each in zip(rows, is_test) if each} | {place for place, message in enumerate(messages) if message['writer'] in tests})
        report([messages[place] for place in tested], [row for row, each in zip(rows, is_test) if each], scores[is_test])
    # What is usual is taken into the weights, so that whoever uses them need not know it.
    weights = model[1].weight.detach().numpy() / spread
    lines = {'(start)': model[1].bias.detach().numpy() - weights @ usual, '(end)': model[4].weight.detach().numpy()[0],
             '(bias)': model[4].bias.detach().numpy(), **{name: weights[:, place] for name, place in places.items()}}
    chosen.out.write_text(''.join(f"{name}\t{' '.join(f'{number:.3f}' for number in numbers)}\n"
                                  for name, numbers in lines.items()), encoding='utf8')


if __name__ == '__main__':
    main()
