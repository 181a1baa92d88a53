/*
 * Turns authored JSON into the typed presets, operands and animator parameters of a machine.
 * Features and Actions call Preset, which checks whether a preset is wanted, lets Read find and
 * convert it, and files it in _presets under its key. The converters made by PresetJson call back
 * into Slot, Timer, Variable and Operand, which accept a name only if the machine declares it.
 * Bake must therefore fill the name fields before it reads a state. Bad presets end up in
 * _problems, so that baking goes on and finds further errors.
 */
using Engine.Animation;
using MessagePack;
using Newtonsoft.Json.Linq;
using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Serialization;

// Presets and parameters. A preset is either written where it is used, or in a file of content/presets, to which the
// name refers.
sealed partial class MachineBake
{
    const string PresetFolder = "presets";

    static readonly IReadOnlyDictionary<string, ParameterType> CharacterParameters =
        CharacterAnimatorConstants.TypeFromString;
    static readonly IReadOnlyDictionary<string, ParameterType> PickupParameters =
        PickupsAnimatorConstants.TypeFromString;

    /// <summary>Types that are themselves written as a name, which therefore doesn't refer to a file of
    /// presets.</summary>
    static readonly Type[] WrittenAsName =
    [
        typeof(Ref),
        typeof(LocoViewSlot),
        typeof(ItemType),
        typeof(MovingPlatformSMData),
    ];

    readonly ContentFolder _content;
    readonly EnumNamesBlob _enumNames;
    /// <summary>
    /// Its converters are bound to this instance and its declared names, so it can't serve another
    /// machine.
    /// </summary>
    readonly AuthoredJson _json;
    /// <summary>
    /// Empty until Bake fills them. The converters read these fields when they run, not when they
    /// are made.
    /// </summary>
    string[] _timers = [],
        _slots = [],
        _logged = [];
    Dictionary<string, float> _variables = [],
        _constants = [];

    /// <summary>
    /// A null kind means that the owner takes no preset. The location is passed separately for an
    /// action written as a bare name, because the token made for it has no place in the authored
    /// text.
    /// </summary>
    void Preset(JToken authored, string owner, Type? kind, PresetKey key, JToken? location = null)
    {
        location ??= authored;
        // A Boolean or null stands for no preset, while a number counts as one: {
        // "SetPlayerHealth": 50 } gives a preset, "Jump": true gives none and is reported.
        var given = authored.Type is not (JTokenType.Boolean or JTokenType.Null);
        if (kind == null && given)
            Problem(location, $"{owner} takes no preset");
        else if (kind != null && !given)
            Problem(
                location,
                $"Invalid preset {kind.FullName} in state {key.State} transition {key.Transition} mode {key.Mode}: "
                    + $"{owner} needs one"
            );
        if (kind == null || !given)
            return;
        try
        {
            _presets[key] = Read(authored, kind);
            if (_presets[key] is LocoSMVisualEffectsPreset { IntervalEffectsBlobArray: null })
                Problem(authored, $"{owner} needs its \"IntervalEffects\"");
        }
        catch (ContentException error)
        {
            // Added as it is, since Read has already put the location into its message.
            _problems.Add(error.Message);
        }
        catch (Exception error) when (error is MessagePackSerializationException or FormatException)
        {
            Problem(authored, $"these bytes are no {kind.Name}: {error.Message}");
        }
    }

    object Read(JToken authored, Type kind)
    {
        // An object with "Data" as its only member holds a preset as base64 of MessagePack bytes.
        // With a second member it is converted as ordinary JSON.
        if (authored is JObject { Count: 1 } bytes && bytes["Data"] is { Type: JTokenType.String } data)
            return MessagePackUtility.Deserialize(kind, Convert.FromBase64String((string)data!))!;

        if (authored.Type != JTokenType.String || WrittenAsName.Contains(kind))
            return _json.Convert(authored, kind, _file);
        // A number has been converted above, so only a name gets here. It is read as a
        // TrickSeriesType, whose number becomes the preset.
        if (kind == typeof(int))
            return _json.Convert<TrickSeriesType>(authored, _file).EnumValue;

        var name = $"{PresetFolder}/{authored}.json";
        // Errors in the preset's file are located by its own path, not by that of the machine.
        if (_content.Exists(name))
            return _json.Convert(AuthoredJson.Tree(_content, name), kind, _content.PathOf(name));
        var known = _content.Names(PresetFolder, "*.json").Select(file => Path.GetFileNameWithoutExtension(file));
        throw new ContentException(
            $"{AuthoredJson.LocationOf(_file, authored)}: there is no preset '{authored}'.{Nearest.Hint($"{authored}", known)}"
        );
    }

    /// <summary>
    /// Runs in the constructor, before _json is assigned. That works because the lambdas use _json
    /// and the declared names only when a token is converted.
    /// </summary>
    AuthoredJson PresetJson(EnumNamesBlob names) =>
        new([
            .. GameConverters.For(names),
            ContentConverters.For(Slot),
            ContentConverters.For(token =>
                Named(Declared(token, _timers.Concat(_variables.Keys), "timer or variable"))
            ),
            ContentConverters.For(token => new TimerWithValue(
                Timer(Member(token, "Timer")),
                (float)Member(token, "Value")
            )),
            ContentConverters.For(token => Operand(Variable(Member(token, "Var")), Member(token, "Value"))),
            ContentConverters.For(token =>
                token.Type == JTokenType.String
                    ? new MovingPlatformSMData { SlotHash = Slot(token).Hash }
                    : new MovingPlatformSMData
                    {
                        SlotHash = Slot(Member(token, "Slot")).Hash,
                        WaypointIndex = (int)Member(token, "WaypointIndex"),
                    }
            ),
            ContentConverters.For(token => new VisualEffectDataBlob
            {
                Conditions = _json.Convert<LocoSMVisualEffectCondition[]>(Member(token, "Conditions"), _file),
                AlignWithCharacterVelocityVector = (bool?)token["AlignWithCharacterVelocityVector"] ?? false,
                SlotHash = Slot(Member(token, "Slot")).Hash,
            }),
        ]);

    /// <summary>Reads an operand: a number, a constant of the machine, or a variable whose present value is
    /// used.</summary>
    VarWithValue Operand(Ref variable, JToken value)
    {
        if (value.Type is JTokenType.Integer or JTokenType.Float)
            return new VarWithValue(variable, (float)value);
        var name = Declared(value, _constants.Keys.Concat(_variables.Keys), "constant or variable");
        // A constant is resolved now and leaves no trace of its name: with "Max": 3, the operand
        // "Max" becomes the value 3. It also wins over a variable of the same name. A variable is
        // kept as a reference, with 0 as the unused number.
        return _constants.TryGetValue(name, out var constant)
            ? new VarWithValue(variable, constant)
            : new VarWithValue(variable, 0, Named(name));
    }

    LocoViewSlot Slot(JToken token) => new(Declared(token, _slots, "slot"));

    Ref Timer(JToken token) => Named(Declared(token, _timers, "timer"));

    Ref Variable(JToken token) => Named(Declared(token, _variables.Keys, "variable"));

    Ref Named(string name) => new(name, _logged.Contains(name, StringComparer.OrdinalIgnoreCase));

    /// <summary>
    /// Throws instead of reporting, because a converter has to return a value. A member written as
    /// null counts as present.
    /// </summary>
    static JToken Member(JToken token, string name) =>
        token is JObject item && item[name] is { } member ? member : throw new FormatException($"'{name}' is missing.");

    /// <summary>
    /// Returns the name as written, not as declared, so later lookups must ignore case too.
    /// </summary>
    static string Declared(JToken token, IEnumerable<string> names, string what)
    {
        var name = ContentConverters.Text(token);
        return names.Contains(name, StringComparer.OrdinalIgnoreCase)
            ? name
            : throw new FormatException($"this machine declares no {what} '{name}'.{Nearest.Hint(name, names)}");
    }

    /// <summary>Reads an animator parameter and its value. With a lifetime, it is written as <c>{ "Value": true,
    /// "Lifetime": 0.25 }</c>.</summary>
    AnimationParameter Parameter(JProperty authored, IReadOnlyDictionary<string, ParameterType> known)
    {
        var details = authored.Value is JObject ? Object(authored.Value, "Value", "Lifetime", "Type") : null;
        // An object without "Value" means true, so { "Lifetime": 0.25 } sets a Boolean parameter
        // for that time.
        var value = details != null ? details["Value"] ?? new JValue(true) : authored.Value;
        // A valid "Type" wins over the known table, and so admits a parameter that the table
        // lacks. Without one, the empty text fails to parse and the table decides.
        if (
            Enum.TryParse<ParameterType>(As(details?["Type"], ""), out var type)
            || known.TryGetValue(authored.Name, out type)
        )
            return new AnimationParameter(
                new ParameterKey(authored.Name),
                type,
                type switch
                {
                    ParameterType.Float => As(value, 0f),
                    ParameterType.Int => As(value, 0),
                    _ => As(value, false),
                },
                details?["Lifetime"] != null,
                (uint)TimeExtensions.TicksByRate(As(details?["Lifetime"], 0f), _tickRate)
            );
        Problem(authored, $"the animator has no parameter '{authored.Name}'.{Nearest.Hint(authored.Name, known.Keys)}");
        return default;
    }
}
