namespace Engine.Audio;

/// <summary>Names a parameter of a sound without its text.</summary>
public readonly record struct ParameterId(uint Data1, uint Data2);

public sealed record ParameterDescription(
    string Name,
    ParameterId Id,
    float Minimum,
    float Maximum,
    float Default,
    IReadOnlyList<string> Labels
);

/// <summary>A sound that the game asks for by its path, such as "hero/jump". Its samples are made when it first plays.</summary>
public sealed class SoundEvent
{
    readonly Lazy<short[]>[] samples;

    /// <summary>The parameter that chooses among them, or -1.</summary>
    readonly int timbreParameter;

    public SoundEvent(string path, SoundRecipe recipe)
    {
        Path = path;
        Recipe = recipe;
        var parameters = recipe.Parameters.Values.ToList();
        timbreParameter = parameters.FindIndex(parameter => parameter.Timbres.Length > 0);
        Timbre?[] timbres = timbreParameter < 0 ? [null] : [.. parameters[timbreParameter].Timbres];
        samples = [.. timbres.Select(timbre => new Lazy<short[]>(() => Pack(Synthesizer.Make(recipe, timbre))))];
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

    /// <summary>Sixteen bits each, as on a disc: minutes of music are kept in memory.</summary>
    public short[] Samples => samples[0].Value;
    public double Seconds => (double)Samples.Length / Synthesizer.Rate;

    /// <summary>The samples for these values of its parameters.</summary>
    internal short[] SamplesFor(float[] values) =>
        samples[timbreParameter < 0 ? 0 : Math.Clamp((int)values[timbreParameter], 0, samples.Length - 1)].Value;

    internal void MakeSamples()
    {
        foreach (var timbre in samples)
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

    static short[] Pack(float[] samples) =>
        Array.ConvertAll(samples, sample => (short)MathF.Round(sample * short.MaxValue));

    static ParameterId IdOf(string name)
    {
        var hash = Entities.Hash128.Of(name);
        return new ParameterId((uint)hash.High, (uint)hash.Low);
    }
}
