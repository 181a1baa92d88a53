namespace Engine.Audio;

/// <summary>Identifies a parameter of a sound by the hash of its name.</summary>
public readonly record struct ParameterId(uint Data1, uint Data2);

public sealed record ParameterDescription(
    string Name,
    ParameterId Id,
    float Minimum,
    float Maximum,
    float Default,
    IReadOnlyList<string> Labels
);

/// <summary>A sound that the game plays by its path, such as "hero/jump". Its samples are computed when it is first
/// played.</summary>
public sealed class SoundEvent
{
    /// <summary>The samples of each take, and within a take of each timbre.</summary>
    readonly Lazy<short[]>[][] samples;

    /// <summary>Index of the parameter that chooses the timbre, or -1.</summary>
    readonly int timbreParameter;
    readonly Random random = new(7);
    int take;

    public SoundEvent(string path, SoundRecipe recipe)
    {
        Path = path;
        Recipe = recipe;
        var parameters = recipe.Parameters.Values.ToList();
        timbreParameter = parameters.FindIndex(parameter => parameter.Timbres.Length > 0);
        IsTune = recipe is { Loop: true, Tune: not null } && timbreParameter < 0;
        Timbre?[] timbres = timbreParameter < 0 ? [null] : [.. parameters[timbreParameter].Timbres];
        samples =
        [
            .. recipe
                .Takes.Prepend(new Timbre { Tones = recipe.Tones, Tune = recipe.Tune })
                .Select(
                    (take, index) =>
                        timbres
                            .Select(timbre =>
                            {
                                var heard = timbre is { Takes: [_, ..] own } ? own[index % own.Count] : take;
                                return new Lazy<short[]>(() =>
                                    Pack(Synthesizer.Make(recipe.With(heard), timbre?.In(heard)))
                                );
                            })
                            .ToArray()
                ),
        ];
        Parameters =
        [
            .. recipe.Parameters.Select(entry => new ParameterDescription(
                entry.Key,
                IdOf(entry.Key),
                entry.Value.Range[0],
                entry.Value.Labels.Length > 0 ? entry.Value.Labels.Length - 1 : entry.Value.Range[^1],
                entry.Value.Default,
                entry.Value.Labels
            )),
        ];
    }

    public string Path { get; }
    public SoundRecipe Recipe { get; }
    public IReadOnlyList<ParameterDescription> Parameters { get; }

    /// <summary>Whether it is a musical loop, which an <see cref="EndlessTune"/> plays instead of samples.</summary>
    internal bool IsTune { get; }

    /// <summary>The samples of the next take, for given values of the parameters.</summary>
    internal short[] NextTake(float[] values)
    {
        if (IsTune)
            return [];
        take = (take + random.Next(1, Math.Max(2, samples.Length))) % samples.Length;
        var timbres = samples[take];
        return timbres[timbreParameter < 0 ? 0 : Math.Clamp((int)values[timbreParameter], 0, timbres.Length - 1)].Value;
    }

    internal void MakeSamples()
    {
        if (IsTune)
            return;
        foreach (var timbre in samples.SelectMany(timbres => timbres))
            _ = timbre.Value;
    }

    public int IndexOf(string name)
    {
        for (var i = 0; i < Parameters.Count; i++)
            if (Parameters[i].Name == name)
                return i;
        return -1;
    }

    public int IndexOf(ParameterId id)
    {
        for (var i = 0; i < Parameters.Count; i++)
            if (Parameters[i].Id == id)
                return i;
        return -1;
    }

    /// <summary>Converts samples to 16 bits.</summary>
    static short[] Pack(float[] samples) =>
        Array.ConvertAll(samples, sample => (short)MathF.Round(sample * short.MaxValue));

    static ParameterId IdOf(string name)
    {
        var hash = Entities.Hash128.Of(name);
        return new ParameterId((uint)hash.High, (uint)hash.Low);
    }
}
