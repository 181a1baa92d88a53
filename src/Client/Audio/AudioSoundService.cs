/*
 * Keeps the definitions of a match's sounds and links each to its recipe in the mixer. A
 * definition is either passed in or made by Define, which splits a recipe's parameters into those
 * announced by a Send flag and the free ones listed in FloatParameters. Initialize then fills
 * _data, which the two description getters index by the Index of a definition and of a parameter,
 * so it has to run before either is called. AudioSoundSystem uses the lookups and getters to turn
 * a request into a playable instance.
 */
using Engine.Audio;
using Pexa.Common.Audio.Settings;

namespace Pexa.Client.Audio;

/// <summary>Catalogue of a match's sounds. The index of a definition is its index in <see cref="Sounds"/>.</summary>
public sealed class AudioSoundService(SoundMixer mixer, IReadOnlyList<SoundDefinitionSettings> sounds)
    : IAudioSoundService
{
    readonly record struct SoundData(SoundEvent? EventDescription, ParameterDescription[] FloatParameterDefinitions);

    /// <summary>
    /// Keyed by the Index that a definition carries, whereas Initialize fills _data by position in
    /// the list, so the two must agree.
    /// </summary>
    readonly Dictionary<int, SoundDefinitionSettings> _byId = Map(sounds, sound => sound.Index);
    readonly Dictionary<string, SoundDefinitionSettings> _byName = Map(sounds, sound => sound.Name);
    SoundData[] _data = [];

    /// <summary>Builds a catalogue of the sounds with these names, in their order. The parameters that the game sends
    /// to each sound follow from those that its recipe uses.</summary>
    public AudioSoundService(SoundMixer mixer, IEnumerable<string> names)
        : this(mixer, [.. names.Select((name, index) => Define(mixer, name, index))]) { }

    public SoundMixer Mixer => mixer;
    public IReadOnlyList<SoundDefinitionSettings> Sounds => sounds;

    public SoundDefinitionSettings? GetSoundById(int id) => _byId.GetValueOrDefault(id);

    public SoundDefinitionSettings? GetSoundByName(string name) => _byName.GetValueOrDefault(name);

    public SoundEvent? GetEventDescription(SoundDefinitionSettings definition) =>
        _data[definition.Index].EventDescription;

    public ParameterDescription GetFloatParameterDescription(
        SoundDefinitionSettings definition,
        FloatParameterDefinition parameter
    ) => _data[definition.Index].FloatParameterDefinitions[parameter.Index];

    /// <summary>Finds the recipes of all sounds. Called once, before the first sound plays.</summary>
    public void Initialize()
    {
        _data = new SoundData[sounds.Count];
        for (var i = 0; i < _data.Length; i++)
        {
            // A sound without a recipe keeps the default entry, where both the event and the
            // parameter array are null.
            if (mixer.Find(sounds[i].Name) is not { } found)
                continue;
            var parameters = sounds[i].FloatParameters;
            _data[i] = new SoundData(found, new ParameterDescription[parameters.Length]);
            for (var k = 0; k < parameters.Length; k++)
            {
                if (found.IndexOf(parameters[k].Name) is not (>= 0 and var index))
                    continue;
                // k counts the definition's parameters and index the recipe's. If the recipe has
                // surface and on_me, and the definition only on_me, then k = 0 receives the
                // recipe's entry 1.
                _data[i].FloatParameterDefinitions[k] = found.Parameters[index];
                parameters[k].Index = k;
            }
        }
    }

    static SoundDefinitionSettings Define(SoundMixer mixer, string name, int index)
    {
        // A name without a recipe still gives a definition, with no flags and no parameters, so
        // the names after it keep their indices.
        var parameters = mixer.Find(name)?.Parameters ?? [];
        // Parameters that have their own update system are kept out of the free ones. A recipe
        // with surface, skin_vo and on_me sets SendSurfaceType and SendSkinType, and lists just
        // on_me.
        var free = parameters.Where(parameter =>
            !IsSurface(parameter) && !IsSkin(parameter) && !IsPickupSkin(parameter)
        );
        return new SoundDefinitionSettings
        {
            Index = index,
            Name = name,
            SendSurfaceType = parameters.Any(IsSurface),
            SendSkinType = parameters.Any(IsSkin),
            SendPickupSkinType = parameters.Any(IsPickupSkin),
            FloatParameters =
            [
                .. free.Select(parameter => new FloatParameterDefinition
                {
                    Name = parameter.Name,
                    DefaultValue = parameter.Default,
                }),
            ],
        };
    }

    static bool IsSurface(ParameterDescription parameter) => parameter.Name == AudioSurfaceUpdateSystem.Parameter;

    static bool IsSkin(ParameterDescription parameter) =>
        parameter.Name
            is CharactersSkinTypeSingletonStorage.SkinParameter
                or CharactersSkinTypeSingletonStorage.VoiceParameter;

    static bool IsPickupSkin(ParameterDescription parameter) =>
        parameter.Name.StartsWith(AudioPickupSkinTypeUpdateSystem.ParameterPrefix, StringComparison.Ordinal);

    static Dictionary<TKey, SoundDefinitionSettings> Map<TKey>(
        IReadOnlyList<SoundDefinitionSettings> sounds,
        Func<SoundDefinitionSettings, TKey> key
    )
        where TKey : notnull
    {
        var map = new Dictionary<TKey, SoundDefinitionSettings>();
        // The indexer lets the last of several definitions with the same key win, where Add would
        // throw.
        foreach (var sound in sounds)
            map[key(sound)] = sound;
        return map;
    }
}

/// <summary>Singleton that leads to the catalogue of sounds, in worlds that have sound.</summary>
public sealed class SoundServiceSingletonStorage(AudioSoundService service) : IComponent
{
    public AudioSoundService Service => service;
}
