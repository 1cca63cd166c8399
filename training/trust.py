#!/usr/bin/python3
"""Learns from answers that are known to be right or wrong which signs speak for one. README.md tells how."""
import argparse
import json
import multiprocessing
import os
import pathlib

# The sums are small: more threads would wait for one another.
os.environ['OMP_NUM_THREADS'] = os.environ['OPENBLAS_NUM_THREADS'] = '1'
import numpy as np
import torch
import torch.nn as nn
import torch.nn.functional as F

from sums import write_sums

SEEN_AT_LEAST = 15
# Several nets err in different places: what they say on average is surer than what one says.
NETS = 4
# How many sums each net takes of the signs, and of these sums; as in src/llm/turn/heard/trust.ts.
WIDTHS = (192, 96)
# How often messages count that must stay right: the questions that everybody asks, and conversations that are agreed upon.
COUNTS = {'1': 14.0, '43': 6.0, '168': 6.0}


class Answers:
    """Each answer that was found to a message, a row each: its message, its signs, whether it is right."""

    def __init__(self, files):
        places, rows, self.messages, scores = {}, [], [], []
        self.of, self.right, self.own, self.first = [], [], [], []
        for file in files:
            for line in open(file, encoding='utf8'):
                message = json.loads(line)
                found = [(each, each['isRight'], each['isOwn'], False) for each in message['found']]
                # The rules' own answer is first looked at by itself.
                if 'alone' in message:
                    found.append((message['alone'], message['own'], True, True))
                for answer, is_right, is_own, is_first in found:
                    signs = answer['signs']
                    rows.append((np.array([places.setdefault(name, len(places)) for name in signs], 'u2'),
                                 np.array(list(signs.values()), 'f2')))
                    self.of.append(len(self.messages))
                    self.right.append(is_right)
                    self.own.append(is_own)
                    self.first.append(is_first)
                self.messages.append(message['writer'])
                scores.append(message['scores'])
        self.of, self.own, self.first = (np.array(each) for each in (self.of, self.own, self.first))
        self.right = np.array(self.right, 'f4')
        counts = np.bincount(np.concatenate([signs for signs, _ in rows]), minlength=len(places))
        self.names = sorted(name for name, place in places.items() if counts[place] >= SEEN_AT_LEAST)
        column = np.full(len(places), -1)
        for at, name in enumerate(self.names):
            column[places[name]] = at
        self.table = np.zeros((len(rows), len(self.names) + len(scores[0])), 'f2')
        for at, (signs, values) in enumerate(rows):
            known = column[signs] >= 0
            self.table[at, column[signs[known]]] = values[known]
        self.table[:, len(self.names):] = np.array(scores, 'f2')[self.of]
        # One in ten rows tells what is usual.
        sample = self.table[::10].astype('f4')
        self.usual, self.spread = sample.mean(0), sample.std(0) + 0.1

    def signs(self, rows):
        return torch.tensor((self.table[rows] - self.usual) / self.spread)


def new_net(inputs):
    first, second = WIDTHS
    return nn.Sequential(nn.Dropout(0.1), nn.Linear(inputs, first), nn.ReLU(), nn.Dropout(0.3),
                         nn.Linear(first, second), nn.ReLU(), nn.Dropout(0.2), nn.Linear(second, 1))


def learn(seed):
    torch.set_num_threads(1)
    torch.manual_seed(seed)
    order = np.random.default_rng(seed)
    counts = np.array([COUNTS.get(writer, 1.0) for writer in answers.messages], 'f4')[answers.of]
    net = new_net(answers.table.shape[1])
    optimizer = torch.optim.AdamW(net.parameters(), lr=2e-3, weight_decay=3e-3)
    for epoch in range(chosen.epochs):
        optimizer.param_groups[0]['lr'] = 2e-3 * (1 - epoch / chosen.epochs) + 1e-5
        rows = order.permutation(learned)
        for start in range(0, len(rows), 256):
            batch = rows[start:start + 256]
            right, weight = torch.tensor(answers.right[batch]), torch.tensor(counts[batch])
            loss = F.binary_cross_entropy_with_logits(net(answers.signs(batch))[:, 0], right, weight=weight)
            optimizer.zero_grad()
            loss.backward()
            optimizer.step()
    return {name: value.numpy() for name, value in net.eval().state_dict().items()}


@torch.no_grad()
def trust_in(nets, rows):
    parts = [answers.signs(rows[start:start + 4096]) for start in range(0, len(rows), 4096)]
    return torch.cat([torch.stack([net(part)[:, 0] for net in nets]).mean(0).sigmoid() for part in parts]).numpy()


def report(found):
    """What people would be told, at several thresholds. Of each message, all answers with how likely and whether it is right."""
    ranked = [sorted(each, reverse=True) for each in found if each]
    for least in (0.4, 0.5, 0.6, 0.7, 0.8):
        told = [each[0][1] for each in ranked if each[0][0] >= least]
        offered = sum(each[0][0] < least and any(right for _, right in each[:3]) for each in ranked)
        right, offered, wrong = (count / len(ranked) for count in (sum(told), offered, len(told) - sum(told)))
        print(f'  {least}: right {right:.3f}, offered {offered:.3f}, wrong {wrong:.3f}', flush=True)


def write(nets, folder):
    """The names of the signs, and the weights: of each net, each layer, first what it starts from, then a row for each input."""
    numbers = []
    for net in nets:
        first, *others = [(net[at].weight.detach().numpy().T, net[at].bias.detach().numpy()) for at in (1, 4, 7)]
        # What is usual is taken into the weights, so that whoever uses them need not know it.
        weights = first[0] / answers.spread[:, None]
        for rows, start in ((weights, first[1] - answers.usual @ weights), *others):
            numbers += [start, rows.reshape(-1)]
    (folder / 'signs.txt').write_text('\n'.join(answers.names) + '\n', encoding='utf8')
    np.concatenate(numbers).astype('<f4').tofile(folder / 'trust.bin')
    write_sums(folder)


if __name__ == '__main__':
    options = argparse.ArgumentParser(description=__doc__)
    options.add_argument('gathered', type=pathlib.Path, help='the folder with what gather.ts has written')
    options.add_argument('out', type=pathlib.Path, help='the folder for the result')
    options.add_argument('--test', default='', help='the writers to measure by, who are not learned from: 3,7')
    options.add_argument('--epochs', type=int, default=10)
    chosen = options.parse_args()
    answers = Answers(sorted(chosen.gathered.glob('*.jsonl')))
    is_test = np.isin(np.array(answers.messages)[answers.of], chosen.test.split(','))
    learned, tested = np.flatnonzero(~is_test), np.flatnonzero(is_test)
    # The processes share what was gathered.
    with multiprocessing.get_context('fork').Pool(NETS) as pool:
        states = pool.map(learn, range(1, NETS + 1))
    nets = [new_net(answers.table.shape[1]).eval() for _ in states]
    for net, state in zip(nets, states):
        net.load_state_dict({name: torch.tensor(value) for name, value in state.items()})
    if len(tested) > 0:
        found = {}
        for row, score in zip(tested, trust_in(nets, tested)):
            if not answers.first[row]:
                found.setdefault(answers.of[row], []).append((score, answers.right[row]))
        report(found.values())
    write(nets, chosen.out)
