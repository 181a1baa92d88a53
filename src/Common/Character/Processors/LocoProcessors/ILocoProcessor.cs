namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>One ability of a character, on while its state enables <see cref="Mask"/>. It holds no state of its own:
/// everything it remembers lies in the character's components.</summary>
public interface ILocoProcessor
{
    static abstract LocoFeatureMask Mask { get; }

    static virtual void OnStart(CharacterAspect character, in WorldContext world) { }
    static virtual void Update(CharacterAspect character, in WorldContext world) { }
    static virtual void OnFinish(CharacterAspect character, in WorldContext world) { }
}

/// <summary>An ability that each state tunes with a preset.</summary>
public interface ILocoProcessor<TPreset>
    where TPreset : struct
{
    static abstract LocoFeatureMask Mask { get; }

    static virtual void OnStart(CharacterAspect character, in WorldContext world, in TPreset preset) { }
    static virtual void Update(CharacterAspect character, in WorldContext world, in TPreset preset) { }
    static virtual void OnFinish(CharacterAspect character, in WorldContext world) { }
}

/// <summary>Runs every tick, whatever the state.</summary>
public interface ILocoPersistentProcessor
{
    static abstract void Update(CharacterAspect character, in WorldContext world);
}

/// <summary>The processor must come before these. The tests hold the executor's list to it.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class BeforeLocoProcessorAttribute(params Type[] types) : Attribute
{
    public Type[] Types => types;
}

/// <summary>The processor must come after these. The tests hold the executor's list to it.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class AfterLocoProcessorAttribute(params Type[] types) : Attribute
{
    public Type[] Types => types;
}
