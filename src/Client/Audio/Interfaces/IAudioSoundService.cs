using Engine.Audio;
using Pexa.Common.Audio.Settings;

namespace Pexa.Client.Audio;

/// <summary>The sounds that animation moments can ask for.</summary>
public interface ISoundService
{
    IReadOnlyList<SoundDefinitionSettings> Sounds { get; }
    SoundDefinitionSettings? GetSoundById(int id);
}

public interface IAudioSoundService : ISoundService
{
    /// <summary>Null when there is no such sound.</summary>
    SoundEvent? GetEventDescription(SoundDefinitionSettings definition);
    ParameterDescription GetFloatParameterDescription(
        SoundDefinitionSettings definition,
        FloatParameterDefinition parameter
    );
}
