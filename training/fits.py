#!/usr/bin/python3
"""Trains the model that reads an answer beside a message, and says how well it fits. README.md tells how."""
import argparse
import json
import math
import multiprocessing
import os
import pathlib
import re
import tempfile

# Each process computes alone: more threads would wait for one another.
os.environ['OMP_NUM_THREADS'] = os.environ['OPENBLAS_NUM_THREADS'] = '1'
import numpy as np
import torch
import torch.distributed
import torch.nn as nn
import torch.nn.functional as F

from sums import write_sums
from train import TEXT_END, TEXT_START, Layer, Pieces, SmallProduct, SmallWords, notes_model, notes_model_file
from trust import COUNTS, report

# How much is read of the message, the question before it, the answer to that, and of an answer; and what amounts are read
# as that the answer before has told. As in src/llm/host/answer-reader.ts, which has the same functions.
MOST_PIECES, MOST_PIECES_OF_ANSWER = (48, 24, 28), 29
TELLERS = 'αβγδ'
MONEY = re.compile(r'[$€¥￥円]\s?[\d.,]*\d|\d[\d.,]*\s?[€円]')
NUMBER = re.compile(r'\d[\d.,]*')
# Layers that read the talk, how many of them read each answer too, and layers that read it beside the talk.
TALK_LAYERS, ANSWER_LAYERS, JOINT_LAYERS = 6, 2, 3
# Of each message, the answers that the signs speak for most are learned from, and one of the others.
LIKELIEST = 5
MESSAGES_AT_ONCE = 16
OF_ANSWER = 3


# ---- what was gathered

def size_of(amount):
    digits = re.sub(r'[^\d.,]', '', amount).strip('.,')
    parts = re.match(r'^(.*)[.,](\d\d?)$', digits)
    whole, cents = parts.groups() if parts else (digits, '')
    return re.sub(r'\D', '', whole) + ('.' + cents.ljust(2, '0') if cents.strip('0') else '')


def with_amounts(text, named=(), told=()):
    def read(found):
        size = size_of(found[0])
        return ' x ' if size in named else f' {TELLERS[told.index(size)]} ' if size in told else '$'
    return MONEY.sub(read, text)


class Texts:
    """Texts in the pieces that the model knows."""

    def __init__(self, vocabulary):
        self.pieces, self.known = Pieces(vocabulary), {}

    def ids(self, text, most):
        if text not in self.known:
            self.known[text] = np.array([piece for piece, _, _ in self.pieces.of_text(text, 48)], 'i2')
        return self.known[text][:most]


def messages(file, texts):
    for line in open(file, encoding='utf8'):
        message = json.loads(line)
        if not message['found']:
            continue
        ids, kinds = [TEXT_START], [0]
        named = {size_of(amount) for amount in NUMBER.findall(message['ask'])}
        question, answer = message['before'] or ('', '')
        told = list(dict.fromkeys(size_of(amount) for amount in MONEY.findall(answer)))[:len(TELLERS)]
        talk = [with_amounts(message['ask']), with_amounts(question), with_amounts(answer, (), told)]
        for kind, text in enumerate(talk if question else talk[:1]):
            part = [*texts.ids(text, MOST_PIECES[kind]), TEXT_END]
            ids, kinds = ids + part, kinds + [kind] * len(part)
        found = sorted(message['found'], key=lambda answer: -answer['speaks'])
        yield {'writer': message['writer'], 'ids': np.array(ids, 'i2'), 'kinds': np.array(kinds, 'i1'),
               'answers': [texts.ids(with_amounts(each['text'], named, told), MOST_PIECES_OF_ANSWER) for each in found],
               'speaks': np.array([each['speaks'] for each in found], 'f4'),
               'right': np.array([each['isRight'] for each in found], 'f4')}


def table(rows):
    # Lengths are few, since what computes is made anew for each.
    length = -(-max(len(row) for row in rows) // 8) * 8
    return torch.tensor(np.stack([np.pad(row, (0, length - len(row))) for row in rows]).astype('i8'))


def batch(chosen, others=None):
    """What the model reads of some messages; `others` draws one more answer of each, and fills up to an equal number."""
    answers, of, places = [], [], []
    for at, message in enumerate(chosen):
        count = len(message['answers'])
        read = list(range(min(count, LIKELIEST)))
        if others and count > LIKELIEST:
            read.append(others.integers(LIKELIEST, count))
        answers += [[TEXT_START, *message['answers'][place], TEXT_END] for place in read]
        of, places = of + [at] * len(read), places + read
    missing = len(chosen) * (LIKELIEST + 1) - len(answers) if others else 0
    counts = torch.tensor([COUNTS.get(chosen[at]['writer'], 1.0) ** 0.5 for at in of] + [0.0] * missing)
    right = torch.tensor([chosen[at]['right'][place] for at, place in zip(of, places)] + [0.0] * missing)
    answers += [[TEXT_START, TEXT_END]] * missing
    read = (table([each['ids'] for each in chosen]), table([each['kinds'] for each in chosen]), table(answers),
            torch.tensor(of + [0] * missing))
    return read, right, counts


# ---- the model

class AnswerReader(nn.Module):
    """Reads a talk once, and each answer beside it."""

    def __init__(self, weights):
        super().__init__()
        self.words = nn.Embedding.from_pretrained(weights['token_embd.weight'])
        longest = sum(MOST_PIECES) + 16
        self.places = nn.Parameter(weights['position_embd.weight'][:longest] + weights['token_types.weight'][0])
        self.kinds = nn.Parameter(torch.zeros(4, 384))
        self.norm = nn.LayerNorm(384, eps=1e-12)
        self.norm.weight.data, self.norm.bias.data = weights['token_embd_norm.weight'], weights['token_embd_norm.bias']
        self.layers = nn.ModuleList(Layer(weights, place) for place in range(TALK_LAYERS + JOINT_LAYERS))
        self.head = nn.Sequential(nn.Linear(384, 128), nn.GELU(), nn.Dropout(0.1), nn.Linear(128, 1))

    def forward(self, ids, kinds, answers, of):
        """`of` tells of each answer which talk it belongs to."""
        hidden, hidden_answer = ((part == 0)[:, None, None, :] * -1e4 for part in (ids, answers))
        talk = self.norm(self.words(ids) + self.places[:ids.shape[1]] + self.kinds[kinds])
        for layer in self.layers[:TALK_LAYERS]:
            talk = layer(talk, hidden, 0.0)
        read = self.norm(self.words(answers) + self.places[:answers.shape[1]] + self.kinds[OF_ANSWER])
        for layer in self.layers[:ANSWER_LAYERS]:
            read = layer(read, hidden_answer, 0.0)
        hidden = torch.cat([hidden[of], hidden_answer], 3)
        for layer in self.layers[TALK_LAYERS:]:
            read = beside(layer, read, talk, of, hidden)
        return self.head(read[:, 0])[:, 0]


def beside(layer, read, talk, of, hidden):
    """A layer in which each answer also looks at its talk."""
    in_heads = lambda x: x.view(read.shape[0], -1, 12, 32).transpose(1, 2)
    keys, values = (in_heads(torch.cat([part(talk)[of], part(read)], 1)) for part in (layer.attn_k, layer.attn_v))
    seen = (in_heads(layer.attn_q(read)) @ keys.transpose(-1, -2) / math.sqrt(32) + hidden).softmax(-1)
    read = layer.attn_output_norm(read + layer.attn_output((seen @ values).transpose(1, 2).reshape(read.shape)))
    return layer.layer_output_norm(read + layer.ffn_down(F.gelu(layer.ffn_up(read))))


# ---- training

def train(rank, model, learned, tests, chosen, meeting):
    """One of several processes, each with its part of every step."""
    torch.set_num_threads(1)
    torch.manual_seed(rank)
    torch.distributed.init_process_group('gloo', init_method=f'file://{meeting}', rank=rank, world_size=chosen.processes)
    order, others = np.random.default_rng(1), np.random.default_rng(rank)
    shared = nn.parallel.DistributedDataParallel(model)
    new = [*model.head.parameters(), model.kinds]
    old = [each for each in model.parameters() if each.requires_grad and all(each is not one for one in new)]
    optimizer = torch.optim.AdamW([{'params': old, 'most': 3e-4}, {'params': new, 'most': 1.5e-3}], weight_decay=0.01,
                                  betas=(0.9, 0.99))
    at_once = MESSAGES_AT_ONCE * chosen.processes
    step, steps = 0, chosen.epochs * (len(learned) // at_once)
    for epoch in range(chosen.epochs):
        shuffled = order.permutation(len(learned))
        for start in range(0, len(learned) - at_once + 1, at_once):
            # Each process has messages of like length, and as many as the others.
            part = sorted(shuffled[start:start + at_once], key=lambda at: len(learned[at]['ids']))
            (ids, kinds, *read), right, counts = batch([learned[at] for at in part[rank::chosen.processes]], others)
            # One piece in ten is not seen, so that no single word decides.
            unseen = (torch.rand(ids.shape) < 0.1) & (ids > TEXT_END) & (kinds < 2)
            step += 1
            for group in optimizer.param_groups:
                group['lr'] = group['most'] * min(1, step / steps * 12) * max(0.02, 1 - step / steps)
            with torch.autocast('cpu', dtype=torch.bfloat16):
                fits = shared(torch.where(unseen, 100, ids), kinds, *read)
            F.binary_cross_entropy_with_logits(fits.float(), right, weight=counts).backward()
            nn.utils.clip_grad_norm_(old + new, 1)
            optimizer.step()
            optimizer.zero_grad()
        if rank == 0:
            print(f'epoch {epoch + 1}', flush=True)
            write(model, chosen.out)
            if tests:
                measure(model, tests)
    torch.distributed.barrier()


@torch.no_grad()
def measure(model, tests):
    """What people would be told by the signs and this model together."""
    model.eval()
    found = []
    for start in range(0, len(tests), MESSAGES_AT_ONCE):
        part = tests[start:start + MESSAGES_AT_ONCE]
        read, right, _ = batch(part)
        speaks = torch.tensor(np.concatenate([each['speaks'][:LIKELIEST] for each in part]))
        trust = ((model(*read) + speaks) / 2).sigmoid()
        scored = list(zip(read[-1].tolist(), trust.tolist(), right.tolist()))
        found += [[(score, is_right) for of, score, is_right in scored if of == at] for at in range(len(part))]
    report(found)
    model.train()


# ---- the file that ships

class ForOneTalk(nn.Module):
    def __init__(self, model):
        super().__init__()
        self.model = model

    def forward(self, ids, kinds, answers):
        return self.model(ids, kinds, answers, answers[:, 0] * 0)


def write(model, folder):
    """Writes the model as ONNX Runtime reads it, with its numbers in eight bits."""
    small = AnswerReader(notes_model(notes_model_file)[1])
    small.load_state_dict(model.state_dict())
    for layer in small.layers:
        for name in Layer.PRODUCTS:
            setattr(layer, name, SmallProduct(getattr(layer, name)))
    small.words = SmallWords(small.words)
    ids, answers = torch.randint(1000, 2000, (1, 24)), torch.randint(1000, 2000, (5, 16))
    torch.onnx.export(ForOneTalk(small).eval(), (ids, ids * 0, answers), str(folder / 'fits.onnx'),
                      input_names=['ids', 'kinds', 'answers'], output_names=['fits'], opset_version=14,
                      dynamic_axes={'ids': {1: 'length'}, 'kinds': {1: 'length'}, 'answers': {0: 'count', 1: 'size'}},
                      do_constant_folding=False)
    write_sums(folder)


def main():
    options = argparse.ArgumentParser(description=__doc__)
    options.add_argument('gathered', type=pathlib.Path, help='the folder with what gather.ts has written')
    options.add_argument('out', type=pathlib.Path, help='the folder for the result')
    options.add_argument('--test', default='', help='the writers to measure by, who are not learned from: 3,7')
    options.add_argument('--epochs', type=int, default=3)
    options.add_argument('--processes', type=int, default=os.cpu_count())
    chosen = options.parse_args()
    vocabulary, weights = notes_model(notes_model_file)
    texts = Texts(vocabulary)
    found = [message for file in sorted(chosen.gathered.glob('*.jsonl')) for message in messages(file, texts)]
    writers = chosen.test.split(',')
    learned, tests = ([each for each in found if (each['writer'] in writers) == is_test] for is_test in (False, True))
    torch.manual_seed(1)
    model = AnswerReader(weights)
    with tempfile.TemporaryDirectory() as folder:
        # The processes share what was gathered.
        fork = multiprocessing.get_context('fork')
        started = [fork.Process(target=train, args=(rank, model, learned, tests, chosen, f'{folder}/meeting'))
                   for rank in range(chosen.processes)]
        for process in started:
            process.start()
        for process in started:
            process.join()


if __name__ == '__main__':
    main()
