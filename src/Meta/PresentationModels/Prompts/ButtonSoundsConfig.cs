/*
 * Looks up the sound event configured for a kind of button click.
 */
using Engine.Entities;

namespace Pexa.Meta.Prompts;

public enum ClickSoundType
{
    Common,
    SwitchTab,
    Hover,
}

public sealed record ButtonSoundsSettings(Hash128 EventReference, ClickSoundType ClickSoundType);

public sealed record ButtonSoundsConfig(ButtonSoundsSettings[] Sounds)
{
    Dictionary<ClickSoundType, Hash128>? _byType;

    /// <summary>
    /// The dictionary is built on the first call. A duplicate type throws then, and a type without
    /// a sound throws when requested.
    /// </summary>
    public Hash128 GetSound(ClickSoundType type) =>
        (_byType ??= Sounds.ToDictionary(sound => sound.ClickSoundType, sound => sound.EventReference))[type];
}
