namespace Engine.Netcode;

public sealed partial class WordLayout
{
    /// <summary>Writes a single bit if nothing differs from the baseline. Otherwise it writes a bit for each field, and
    /// the fields that differ.</summary>
    public void WriteChanges(BitWriter writer, ReadOnlySpan<int> words, ReadOnlySpan<int> baseline)
    {
        if (Words == 0 || !writer.Bit(Differs(words, baseline)))
            return;

        foreach (var field in fields)
            if (fields.Length == 1 || writer.Bit(Differs(field, words, baseline)))
                WriteField(writer, field, words, baseline);
    }

    public void ReadChanges(ref BitReader reader, scoped Span<int> words, scoped ReadOnlySpan<int> baseline)
    {
        baseline.CopyTo(words);
        if (Words == 0 || !reader.Bit())
            return;

        foreach (var field in fields)
            if (fields.Length == 1 || reader.Bit())
                ReadField(ref reader, field, words, baseline);
    }

    /// <summary>Writes every field as its difference from the baseline, whether it has changed or not.</summary>
    public void WriteAll(BitWriter writer, ReadOnlySpan<int> words, ReadOnlySpan<int> baseline)
    {
        foreach (var field in fields)
            WriteField(writer, field, words, baseline);
    }

    public void ReadAll(ref BitReader reader, scoped Span<int> words, scoped ReadOnlySpan<int> baseline)
    {
        foreach (var field in fields)
            ReadField(ref reader, field, words, baseline);
    }

    /// <summary>Writes the words without a baseline, and texts as their length and bytes. Messages are written in this
    /// form.</summary>
    public void WritePlain(BitWriter writer, ReadOnlySpan<int> words)
    {
        foreach (var field in fields)
        {
            var fieldWords = words.Slice(field.Word, field.Words);
            if (field.Kind == FieldKind.Text)
                TextWords.WritePlain(writer, fieldWords);
            else
                foreach (var word in fieldWords)
                    writer.Word(word);
        }
    }

    public void ReadPlain(ref BitReader reader, scoped Span<int> words)
    {
        foreach (var field in fields)
        {
            var fieldWords = words.Slice(field.Word, field.Words);
            if (field.Kind == FieldKind.Text)
                TextWords.ReadPlain(ref reader, fieldWords, field.Capacity);
            else
                foreach (ref var word in fieldWords)
                    word = reader.Word();
        }
    }

    /// <summary>Predicts the whole numbers of a record from the newest record and the two before it.</summary>
    public void Predict(
        in DeltaPredictor predictor,
        Span<int> newest,
        ReadOnlySpan<int> middle,
        ReadOnlySpan<int> oldest
    )
    {
        foreach (var field in fields)
        {
            if (field.Kind is FieldKind.Float or FieldKind.Text)
                continue;

            // For a spawn tick, the predictor gets the id of the oldest record as the third value. That is odd, but
            // part of the protocol.
            for (var word = field.Word; word < field.Word + field.Words; word++)
                newest[word] = predictor.Predict(
                    newest[word],
                    middle[word],
                    oldest[field.Kind == FieldKind.Entity ? field.Word : word]
                );
        }
    }

    public bool Differs(ReadOnlySpan<int> words, ReadOnlySpan<int> baseline)
    {
        if (words.SequenceEqual(baseline))
            return false;

        foreach (var field in fields)
            if (Differs(field, words, baseline))
                return true;
        return false;
    }

    /// <summary>Whether a field differs. Floats are compared as floats, so 0 and −0 are equal.</summary>
    public static bool Differs(WordField field, ReadOnlySpan<int> words, ReadOnlySpan<int> baseline)
    {
        for (var word = field.Word; word < field.Word + field.Words; word++)
        {
            var differs =
                field.Kind == FieldKind.Float
                    ? BitConverter.Int32BitsToSingle(words[word]) != BitConverter.Int32BitsToSingle(baseline[word])
                    : words[word] != baseline[word];
            if (differs)
                return true;
        }

        return false;
    }

    static void WriteField(BitWriter writer, WordField field, ReadOnlySpan<int> words, ReadOnlySpan<int> baseline)
    {
        if (field.Kind == FieldKind.Text)
        {
            TextWords.WriteDelta(writer, words.Slice(field.Word, field.Words), baseline.Slice(field.Word, field.Words));
            return;
        }

        for (var word = field.Word; word < field.Word + field.Words; word++)
            if (field.IsRounded)
                writer.RoundedFloatDelta(words[word], baseline[word]);
            else if (field.Kind == FieldKind.Float)
                writer.FloatDelta(words[word], baseline[word]);
            else
                writer.Delta(words[word], baseline[word]);
    }

    static void ReadField(
        ref BitReader reader,
        WordField field,
        scoped Span<int> words,
        scoped ReadOnlySpan<int> baseline
    )
    {
        if (field.Kind == FieldKind.Text)
        {
            TextWords.ReadDelta(
                ref reader,
                words.Slice(field.Word, field.Words),
                baseline.Slice(field.Word, field.Words),
                field.Capacity
            );
            return;
        }

        for (var word = field.Word; word < field.Word + field.Words; word++)
            words[word] =
                field.IsRounded ? reader.RoundedFloatDelta(baseline[word])
                : field.Kind == FieldKind.Float ? reader.FloatDelta(baseline[word])
                : reader.Delta(baseline[word]);
    }
}
