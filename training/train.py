#!/usr/bin/python3
"""Trains the model that reads messages from messages/*.tsv, and writes what data/reader holds. README.md tells how."""
import argparse
import collections
import math
import pathlib
import random
import re
import struct
import unicodedata

import numpy as np
import torch
import torch.nn as nn
import torch.nn.functional as F

here = pathlib.Path(__file__).resolve().parent
notes_model_file = here.parent / 'models/hf_CompendiumLabs_bge-small-en-v1.5-q8_0.gguf'

# In the order in which src/llm/host/message-reader.ts knows them.
ASKS = ('spend count list when latest income pay out kept rate share balance debt worth plan left over repeats price '
        'refunds fees interest cash moved new due month odd why reach charge term decision help sum cannot talk').split()
BY = '- category merchant month account day'.split()
PICK = '- biggest smallest first average next'.split()
AGAINST = '- time thing usual plan amount'.split()
CHANGES = '- new swap add out back only sum gap rest nth form more fix'.split()
CARRIES = ('thing', 'time', 'ask')
MARKS = ('O', 'B-thing', 'I-thing', 'B-time', 'I-time')
HEADS = {'ask': ASKS, 'by': BY, 'pick': PICK, 'against': AGAINST, 'change': CHANGES, 'carries': CARRIES, 'marks': MARKS}

TEXT_START, TEXT_END = 101, 102
MOST_PIECES, MOST_PIECES_BEFORE = 60, 40


# ---- messages

def messages(file):
    """The messages of one writer, with their labels as places in the lists above."""
    for number, line in enumerate(file.read_text(encoding='utf8').splitlines(), 1):
        cells = [cell.strip() for cell in line.split('\t')]
        try:
            before, message, ask, by, pick, against, carries, change = cells
            labels = [names.index(cell) for names, cell in
                      ((ASKS, ask), (BY, by), (PICK, pick), (AGAINST, against), (CHANGES, change))]
            carried = [CARRIES.index(name) for name in carries.split('+') if name != '-']
        except ValueError as error:
            print(f'{file.name}, line {number} is left out: {error}')
            continue
        yield {'before': '' if before == '-' else before, 'message': message, 'text': unmarked(message),
               'labels': labels, 'carries': [float(place in carried) for place in range(len(CARRIES))]}


def unmarked(message):
    """A message without its brackets, and a mark for each of its characters."""
    text, marks, inside, first = [], [], None, False
    for char in message:
        if inside is None and char in '[(':
            inside, first = ('thing' if char == '[' else 'time'), True
        elif (inside, char) in (('thing', ']'), ('time', ')')):
            inside = None
        else:
            text.append(char)
            marks.append('O' if inside is None else ('B-' if first else 'I-') + inside)
            first = first and char.isspace()
    return ''.join(text), marks


def asking_words(writers):
    """The words that people ask with: any other word of a message may be the name of something."""
    outside, in_names, users = collections.Counter(), collections.Counter(), collections.defaultdict(set)
    words = lambda text: set(re.findall(r"[^\W\d_]+(?:'[^\W\d_]+)?", text))
    for writer, examples in writers.items():
        for example in examples:
            message = example['message'].lower().replace('’', "'")
            in_names.update(words(' '.join(re.findall(r'\[[^\]]*\]', message))))
            asked_with = words(re.sub(r'\[[^\]]*\]|\([^)]*\)', ' ', message))
            outside.update(asked_with)
            for word in asked_with:
                users[word].add(writer)
    return sorted(word for word, count in outside.items()
                  if count >= 3 and len(users[word]) >= 2 and count >= 4 * in_names[word])


class Pieces:
    """Splits a text into the word pieces of the model, as src/llm/host/word-pieces.ts does."""

    def __init__(self, vocabulary):
        self.ids = {}
        for place, token in enumerate(vocabulary):
            is_whole = token.startswith('\u2581') or (token.startswith('[') and token.endswith(']'))
            self.ids[token.lstrip('\u2581') if is_whole else '##' + token] = place

    def of_word(self, word):
        plain = ''.join(char for char in unicodedata.normalize('NFD', word.lower()) if unicodedata.category(char) != 'Mn')
        found, start = [], 0
        while start < len(plain):
            ends = range(len(plain), start, -1)
            end = next((end for end in ends if ('##' if start else '') + plain[start:end] in self.ids), None)
            if end is None:
                return [self.ids['[UNK]']]
            found.append(self.ids[('##' if start else '') + plain[start:end]])
            start = end
        return found

    def of_text(self, text, most=MOST_PIECES):
        """Each piece with the place of its word, and whether the word begins with it."""
        # A sign, and each letter of a script without blanks, is a word of its own.
        words = re.finditer(r'[^\W_\u3040-\u9fff]+|[^\s]', text)
        return [(piece, word.start(), place == 0) for word in words for place, piece in enumerate(self.of_word(word[0]))][:most]


# ---- the model

def notes_model(path):
    """Vocabulary and weights of the notes model, from its GGUF file."""
    data, at = path.read_bytes(), 24
    tensors, entries = struct.unpack_from('<QQ', data, 8)
    forms = {0: 'B', 1: 'b', 2: 'H', 3: 'h', 4: 'I', 5: 'i', 6: 'f', 7: '?', 10: 'Q', 11: 'q', 12: 'd'}

    def take(form):
        nonlocal at
        values = struct.unpack_from('<' + form, data, at)
        at += struct.calcsize('<' + form)
        return values

    def text():
        nonlocal at
        size, = take('Q')
        at += size
        return data[at - size:at].decode('utf8', 'replace')

    def value(kind):
        if kind == 8:
            return text()
        if kind == 9:
            item, count = take('IQ')
            return [value(item) for _ in range(count)]
        return take(forms[kind])[0]

    known = {}
    for _ in range(entries):
        name = text()
        known[name] = value(take('I')[0])
    listed = []
    for _ in range(tensors):
        name = text()
        shape = take('Q' * take('I')[0])
        listed.append((name, shape, *take('IQ')))
    start = math.ceil(at / 32) * 32
    weights = {}
    for name, shape, kind, offset in listed:
        count, place = int(np.prod(shape)), start + offset
        if kind == 0:
            numbers = np.frombuffer(data, '<f4', count, place).copy()
        else:
            # In eight bits: before each 32 numbers stands their scale, in half precision.
            blocks = np.frombuffer(data, np.uint8, count // 32 * 34, place).reshape(-1, 34)
            numbers = (blocks[:, :2].copy().view('<f2').astype('f4') * blocks[:, 2:].copy().view(np.int8)).reshape(-1)
        weights[name] = torch.tensor(numbers.reshape(shape[::-1]))
    return known['tokenizer.ggml.tokens'], weights


class Layer(nn.Module):
    PRODUCTS = ('attn_q', 'attn_k', 'attn_v', 'attn_output', 'ffn_up', 'ffn_down')
    NORMS = ('attn_output_norm', 'layer_output_norm')

    def __init__(self, weights, place):
        super().__init__()
        for name in (*self.PRODUCTS, *self.NORMS):
            weight, bias = (weights[f'blk.{place}.{name}.{part}'] for part in ('weight', 'bias'))
            part = nn.LayerNorm(len(bias), eps=1e-12) if name in self.NORMS else nn.Linear(weight.shape[1], weight.shape[0])
            part.weight.data, part.bias.data = weight, bias
            setattr(self, name, part)

    def forward(self, x, hidden, drop):
        heads = [part(x).view(*x.shape[:2], 12, 32).transpose(1, 2) for part in (self.attn_q, self.attn_k, self.attn_v)]
        seen = F.dropout((heads[0] @ heads[1].transpose(-1, -2) / math.sqrt(32) + hidden).softmax(-1), drop, self.training)
        mixed = self.attn_output((seen @ heads[2]).transpose(1, 2).reshape(x.shape))
        x = self.attn_output_norm(x + F.dropout(mixed, drop, self.training))
        return self.layer_output_norm(x + F.dropout(self.ffn_down(F.gelu(self.ffn_up(x))), drop, self.training))


class Reader(nn.Module):
    def __init__(self, weights):
        super().__init__()
        self.words = nn.Embedding.from_pretrained(weights['token_embd.weight'])
        self.places = nn.Parameter(weights['position_embd.weight'] + weights['token_types.weight'][0])
        self.norm = nn.LayerNorm(384, eps=1e-12)
        self.norm.weight.data, self.norm.bias.data = weights['token_embd_norm.weight'], weights['token_embd_norm.bias']
        self.layers = nn.ModuleList(Layer(weights, place) for place in range(12))
        self.heads = nn.ModuleList(nn.Linear(384, len(names)) for names in HEADS.values())

    def forward(self, ids, drop=0.0):
        hidden = (ids == 0)[:, None, None, :] * -1e9
        x = F.dropout(self.norm(self.words(ids) + self.places[:ids.shape[1]]), drop, self.training)
        for layer in self.layers:
            x = layer(x, hidden, drop)
        *of_message, of_pieces = self.heads
        return [head(x[:, 0]) for head in of_message] + [of_pieces(x)]


# ---- training

def rows(batch, pieces):
    """What the model reads of each message, with that of the question before it, and a mark for each piece."""
    made = []
    for example in batch:
        text, marks = example['text']
        found = pieces.of_text(text)
        before = [piece for piece, _, _ in pieces.of_text(example['before'], MOST_PIECES_BEFORE)]
        learned = [MARKS.index(marks[at] if first else marks[at].replace('B-', 'I-')) for _, at, first in found]
        ids = [TEXT_START, *(piece for piece, _, _ in found), TEXT_END, *([*before, TEXT_END] if before else [])]
        made.append((ids, [-100, *learned, *[-100] * (len(ids) - len(learned) - 1)]))
    longest = max(len(ids) for ids, _ in made)
    pad = lambda part, fill: torch.tensor([row[part] + [fill] * (longest - len(row[part])) for row in made])
    return pad(0, 0), pad(1, -100)


def typed_loosely(example):
    """The same message in small letters, or without its last mark."""
    text, marks = example['text']
    if random.random() < 0.3 and len(text.lower()) == len(text):
        text = text.lower()
    if random.random() < 0.3:
        text = re.sub(r'[?.!]+\s*$', '', text)
    return {**example, 'text': (text, marks[:len(text)])}


@torch.no_grad()
def measure(model, examples, pieces):
    """The share of messages that are read right, in each respect."""
    model.eval()
    right, sure, sure_right = np.zeros(len(HEADS) + 1), 0, 0
    for start in range(0, len(examples), 64):
        batch = examples[start:start + 64]
        ids, marks = rows(batch, pieces)
        *heads, carries, marked = model(ids)
        for place, example in enumerate(batch):
            hits = [head[place].argmax().item() == label for head, label in zip(heads, example['labels'])]
            told = marks[place] != -100
            is_marked = bool((marked[place].argmax(-1)[told] == marks[place][told]).all())
            is_carried = [value > 0 for value in carries[place].tolist()] == [value > 0 for value in example['carries']]
            right += [*hits, is_carried, is_marked, all(hits) and is_marked]
            if heads[0][place].softmax(-1).max() > 0.8:
                sure, sure_right = sure + 1, sure_right + hits[0]
    names = (*HEADS, 'all but carries')
    shares = ', '.join(f'{name} {share:.3f}' for name, share in zip(names, right / len(examples)))
    return f'{shares}; over 0.8 sure: {sure / len(examples):.2f}, of these right {sure_right / max(sure, 1):.3f}'


def train(model, examples, tests, pieces, epochs, report):
    new = {id(parameter) for parameter in model.heads.parameters()}
    learned = [parameter for parameter in model.parameters() if parameter.requires_grad]
    optimizer = torch.optim.AdamW([
        {'params': [each for each in learned if id(each) not in new], 'lr': 0, 'most': 8e-5},
        {'params': list(model.heads.parameters()), 'lr': 0, 'most': 2e-3}], weight_decay=0.01)
    step, steps = 0, epochs * math.ceil(len(examples) / 32)
    for epoch in range(epochs):
        model.train()
        random.shuffle(examples)
        # Messages of like length stand together, so that little is padded.
        length = lambda each: len(each['text'][0]) + len(each['before'])
        parts = [sorted(examples[at:at + 640], key=length) for at in range(0, len(examples), 640)]
        batches = [part[at:at + 32] for part in parts for at in range(0, len(part), 32)]
        random.shuffle(batches)
        for batch in batches:
            step += 1
            for group in optimizer.param_groups:
                group['lr'] = group['most'] * min(1, step / steps * 10) * max(0.02, 1 - step / steps)
            loss_of(model, [typed_loosely(each) for each in batch], pieces).backward()
            nn.utils.clip_grad_norm_(learned, 1)
            optimizer.step()
            optimizer.zero_grad()
        for name, test in tests.items():
            report(f'epoch {epoch + 1}, writer {name}: {measure(model, test, pieces)}')


def loss_of(model, batch, pieces):
    ids, marks = rows(batch, pieces)
    *heads, carries, marked = model(ids, drop=0.1)
    labels = torch.tensor([each['labels'] for each in batch])
    # What is asked counts twice.
    loss = sum(weight * F.cross_entropy(head, labels[:, place], label_smoothing=0.05)
               for place, (head, weight) in enumerate(zip(heads, (1, 0.5, 0.5, 0.5, 0.5))))
    loss = loss + F.binary_cross_entropy_with_logits(carries, torch.tensor([each['carries'] for each in batch]))
    return loss + F.cross_entropy(marked.flatten(0, 1), marks.flatten())


# ---- the file that ships

def in_eight_bits(weight):
    """The numbers of a table in eight bits, and the scale of each row."""
    scale = weight.abs().amax(1, keepdim=True).clamp_min(1e-8) / 127
    return (weight / scale).round().to(torch.int8), scale


class SmallWords(nn.Module):
    def __init__(self, table):
        super().__init__()
        for name, values in zip(('numbers', 'scale'), in_eight_bits(table.weight.data)):
            self.register_buffer(name, values)

    def forward(self, ids):
        return self.numbers[ids].float() * self.scale[ids]


class SmallProduct(nn.Module):
    def __init__(self, product):
        super().__init__()
        for name, values in zip(('numbers', 'scale'), in_eight_bits(product.weight.data)):
            self.register_buffer(name, values.t().contiguous())
        self.bias = product.bias

    def forward(self, x):
        return EightBitProduct.apply(x, self.numbers, self.scale) + self.bias


class EightBitProduct(torch.autograd.Function):
    """Multiplies in eight bits too, which takes half the time. `symbolic` is how ONNX Runtime is told."""

    @staticmethod
    def forward(_, x, numbers, scale):
        low, high = x.min().clamp(max=0), x.max().clamp(min=0)
        step = (high - low) / 255
        zero = (-low / step).round()
        small = ((x / step).round() + zero).clamp(0, 255) - zero
        return small @ numbers.float() * (step * scale)

    @staticmethod
    def symbolic(graph, x, numbers, scale):
        small, step, zero = graph.op('DynamicQuantizeLinear', x, outputs=3)
        product = graph.op('Cast', graph.op('MatMulInteger', small, numbers, zero), to_i=1)
        return graph.op('Mul', product, graph.op('Mul', step, scale))


def write(model, file):
    """Writes the model as ONNX Runtime reads it. From here on it computes in eight bits itself."""
    for layer in model.layers:
        for name in Layer.PRODUCTS:
            setattr(layer, name, SmallProduct(getattr(layer, name)))
    model.words = SmallWords(model.words)
    model.eval()
    torch.onnx.export(model, (torch.randint(1000, 2000, (1, 24)),), str(file), input_names=['ids'],
                      output_names=list(HEADS), dynamic_axes={'ids': {1: 'length'}, 'marks': {1: 'length'}},
                      opset_version=14, do_constant_folding=False)


def main():
    options = argparse.ArgumentParser(description=__doc__)
    options.add_argument('out', type=pathlib.Path, help='the folder for the result')
    options.add_argument('--test', default='8', help='the writers to measure by, who are not learned from: 8,16')
    options.add_argument('--epochs', type=int, default=5)
    options.add_argument('--notes-model', type=pathlib.Path, default=notes_model_file)
    chosen = options.parse_args()
    chosen.out.mkdir(parents=True, exist_ok=True)
    random.seed(1)
    torch.manual_seed(1)
    # The threads of OpenBLAS do the work; with others beside them, all would wait for one another.
    torch.set_num_threads(1)

    writers = {file.stem: list(messages(file)) for file in sorted((here / 'messages').glob('*.tsv'))}
    tests = {name: writers[name] for name in chosen.test.split(',')}
    examples = [each for name, part in writers.items() if name not in tests for each in part]
    vocabulary, weights = notes_model(chosen.notes_model)
    pieces, model = Pieces(vocabulary), Reader(weights)
    with open(chosen.out / 'measure.txt', 'w', encoding='utf8') as log:
        def report(line):
            print(line, flush=True)
            print(line, file=log, flush=True)

        train(model, examples, tests, pieces, chosen.epochs, report)
        write(model, chosen.out / 'reader.onnx')
        for name, test in tests.items():
            report(f'as it ships, writer {name}: {measure(model, test, pieces)}')
    (chosen.out / 'vocabulary.txt').write_text('\n'.join(vocabulary), encoding='utf8')
    (chosen.out / 'asking-words.txt').write_text('\n'.join(asking_words(writers)) + '\n', encoding='utf8')


if __name__ == '__main__':
    main()
