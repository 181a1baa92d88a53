namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>One ability of a character, active while the character's state enables <see cref="Mask"/>. A processor has
/// no state of its own; everything that it remembers is in the character's components.</summary>
public interface ILocoProcessor
{
    static abstract LocoFeatureMask Mask { get; }

    static virtual void OnStart(CharacterAspect character, in WorldContext world) { }
    static virtual void Update(CharacterAspect character, in WorldContext world) { }
    static virtual void OnFinish(CharacterAspect character, in WorldContext world) { }
}

/// <summary>An ability for which each state has its own settings, the preset.</summary>
public interface ILocoProcessor<TPreset>
    where TPreset : struct
{
    static abstract LocoFeatureMask Mask { get; }

    static virtual void OnStart(CharacterAspect character, in WorldContext world, in TPreset preset) { }
    static virtual void Update(CharacterAspect character, in WorldContext world, in TPreset preset) { }
    static virtual void OnFinish(CharacterAspect character, in WorldContext world) { }
}

/// <summary>A processor that runs in every tick, whatever the state.</summary>
public interface ILocoPersistentProcessor
{
    static abstract void Update(CharacterAspect character, in WorldContext world);
}

/// <summary>The processor must run before the given ones. The order is that of <see cref="LocoProcessorExecutor"/>; a
/// test checks it.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class BeforeLocoProcessorAttribute(params Type[] types) : Attribute
{
    public Type[] Types => types;
}

/// <summary>The processor must run after the given ones. The order is that of <see cref="LocoProcessorExecutor"/>; a
/// test checks it.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class AfterLocoProcessorAttribute(params Type[] types) : Attribute
{
    public Type[] Types => types;
}
