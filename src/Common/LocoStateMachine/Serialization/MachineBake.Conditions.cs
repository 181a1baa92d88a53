/*
 * Parses authored condition texts into a type, a threshold with its comparison, and a duration.
 * The overload for a JSON token calls the one for text, and turns a FormatException from any step
 * below it into a reported problem and a null result. The text is split by one regular expression,
 * then checked for combinations that make no sense. What stands in brackets becomes a preset, and
 * the right-hand side becomes the threshold. A condition keeps only the index of its preset in
 * _conditionPresets, so entries of that list must not be moved or removed.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;
using Pexa.Common.LocoStateMachine.Conditions;
using static Pexa.Common.LocoStateMachine.Conditions.ConditionType;
using HitReactionType = Pexa.Generated.HitReactionType;
using ItemType = Pexa.Generated.ItemType;

namespace Pexa.Common.LocoStateMachine.Serialization;

// How conditions are written:
//
//     "Character_Grounded"                     is true
//     "not Character_Grounded for 0.1"         has been false for a tenth of a second
//     "Character_VelocityVertical < -2"        compares a measurement with a number
//     "Character_HitReactionType = Launch"     compares with a value of a designer enum
//     "Timer_Finished(Grace)"                  about a timer, a variable, a platform's slot
//     "Timer_Elapsed(Grace, 0.2)"
//     "Vars_Compare(Jumps) < MaxJumps"         a variable against a number, a constant or another variable
//     "MovingPlatform_WaypointReachedIndex(Lift, 2)"
//     "Character_CollizionInDeltaFromCenterY(0.3, 1, 40)"
sealed partial class MachineBake
{
    /// <summary>
    /// Continuous is in seconds; 0 means that the condition counts as soon as it is true.
    /// </summary>
    readonly record struct AuthoredCondition(ConditionType Type, ConditionValue Value, float Continuous);

    /// <summary>
    /// The enum whose names may stand on the right-hand side of each condition. Types that are not
    /// listed, such as World_GroundMaterial, accept only numbers and constants there.
    /// </summary>
    static readonly Dictionary<ConditionType, Type> EnumValues = new()
    {
        [Character_HitReactionFromAttackType] = typeof(AttackType),
        [Character_HitReactionFromAttackWithPriority] = typeof(AttackPriority),
        [Character_HitReactionType] = typeof(HitReactionType),
        [Items_ItemType] = typeof(ItemType),
        [World_GameSettings] = typeof(GameModuleFlag),
        [World_NearestSplineType] = typeof(SplineType),
    };

    /// <summary>Conditions that measure something. They need a comparison; without one they would mean "= 1".</summary>
    static readonly HashSet<ConditionType> Measurements =
    [
        Collision_HitSpeed,
        Character_VelocityHorizontal,
        Character_VelocityMagnitude,
        Character_VelocityVertical,
        Character_LandingSpeed,
        Character_PredictedLandingTime,
        Character_PullUpHeight,
        Character_DistanceToObstacle,
        Character_DistanceToFloorBreak,
        Character_FloorBreakHeight,
        Timeline_TimeInState,
        World_NearestSplineDistance,
        World_TimeSinceSplineMovementFinish,
        World_DistanceToGround,
        World_GroundSlope,
        World_GroundSlopeInCharacterDirection,
        World_WallDistance,
        World_WallAngle,
        World_VerticalWallAngle,
        World_AngleBetweenInputAndNormal,
        World_WallBreakDistance,
        World_WallObstacleDistance,
        World_WallrunTimeEnd,
        World_WallRunInfoUpdateTime,
        World_WallRunWallNormalsAngle,
        World_WallRunSameWallNormalsAngle,
        ProcessedInput_MovementWallAngle,
        ProcessedInput_AbsDirDiffInputToVelocity,
    ];

    const string Name = @"(?<not>not\s+)?(?<name>\w+)\s*(\((?<args>[^)]*)\))?";
    /// <summary>
    /// The operator pattern also lets a lone "!" through, which the switch in Condition then
    /// rejects with a clearer message. The value may be a negative number, a decimal or a name.
    /// </summary>
    const string Comparison = @"((?<op>[=!<>]=?)\s*(?<value>[-\w.]+))?";
    const string Duration = @"(for\s+(?<hold>[\d.]+)s?)?";

    [GeneratedRegex($@"^\s*{Name}\s*{Comparison}\s*{Duration}\s*$")]
    private static partial Regex ConditionText { get; }

    AuthoredCondition? Condition(JToken authored)
    {
        try
        {
            var condition = Condition(ContentConverters.Text(authored));
            // The condition is still returned. CheckCondition gives false for a type without a
            // handler before it looks at the value, so "not" doesn't make it true either.
            if (!LocoStateMachineExecutor.HasHandler(condition.Type))
                WarnWithoutHandler(authored, $"the condition '{condition.Type}' is never true");
            return condition;
        }
        catch (FormatException error)
        {
            Problem(authored, error.Message);
            return null;
        }
    }

    AuthoredCondition Condition(string text)
    {
        var parts = ConditionText.Match(text).Groups;
        // After a failed match the groups are empty and not null, so this gives an empty name and
        // the test below reports the error.
        var name = parts["name"].Value;
        if (!parts[0].Success)
            throw new FormatException(
                $"'{text}' is no condition. Write it like \"Character_VelocityVertical < -2 for 0.1\"."
            );
        if (!Enum.TryParse<ConditionType>(name, out var type))
            throw new FormatException(
                $"there is no condition '{name}'.{Nearest.Hint(name, Enum.GetNames<ConditionType>())}"
            );

        // Without an operator the threshold is 1, so "not Character_Grounded for 0.1" becomes
        // NotEqual, 1 and 0.1 seconds.
        var compare = parts["op"].Value switch
        {
            "" => parts["not"].Success ? CompareType.NotEqual : CompareType.Equal,
            "=" or "==" => CompareType.Equal,
            "!=" => CompareType.NotEqual,
            ">" => CompareType.Greater,
            ">=" => CompareType.GreaterOrEqual,
            "<" => CompareType.Less,
            "<=" => CompareType.LessOrEqual,
            var other => throw new FormatException($"'{other}' compares nothing."),
        };
        if (parts["not"].Success && parts["op"].Success)
            throw new FormatException("'not' and a comparison don't go together: turn the comparison round.");
        if (Measurements.Contains(type) && !parts["op"].Success)
            throw new FormatException($"{type} is a measurement: compare it, as in \"{type} > 1\".");
        if (type == World_GroundMaterial && compare is not (CompareType.Equal or CompareType.NotEqual))
            throw new FormatException($"{type} is a set of tags: compare it with = or !=.");

        // Groups that didn't take part give an empty string. Empty entries are dropped, so both
        // missing and empty brackets give an empty array.
        var value = parts["value"].Value;
        var args = parts["args"]
            .Value.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        // Stays -1 for a condition without a preset.
        var presetIndex = -1;
        if (ConditionPreset(type, args, value) is { } preset)
        {
            // The count before adding is the index of the new entry. Equal presets are not merged.
            presetIndex = _conditionPresets.Count;
            _conditionPresets.Add(preset);
        }
        // Vars_Compare has its right-hand side in the preset. Threshold would reject the name of a
        // variable, so it is left out and the 1 is only a filler.
        var threshold = value.Length == 0 || type == Vars_Compare ? 1 : Threshold(type, value);
        return new AuthoredCondition(
            type,
            new ConditionValue(threshold, compare, presetIndex),
            parts["hold"].Success ? Number(parts["hold"].Value) : 0
        );
    }

    object? ConditionPreset(ConditionType type, string[] args, string value)
    {
        switch (type)
        {
            case Timer_Finished:
                return Timer(Arg(0));
            case Timer_Elapsed:
                return new TimerWithValue(Timer(Arg(0)), Number(Arg(1)));
            case Vars_Compare:
                // A number is passed on as a float, and other text as a name. For
                // "Vars_Compare(Jumps) < 3" the operand is 3, for "< MaxJumps" it is the string.
                return Operand(
                    Variable(Arg(0)),
                    float.TryParse(value, CultureInfo.InvariantCulture, out var number) ? number : value
                );
            // The range follows the numeric order of ConditionType: a member placed between these
            // two is also read as a platform condition.
            case >= MovingPlatform_WaypointReached and <= MovingPlatform_PathIsCompleted:
                return new MovingPlatformSMData
                {
                    SlotHash = Slot(Arg(0)).Hash,
                    WaypointIndex = args.Length > 1 ? (int)Number(args[1]) : 0,
                };
            case Character_CollizionInDeltaFromCenterY:
                return new HitDeltaPreset
                {
                    Delta = Number(Arg(0)),
                    MaxDistanceToWall = Number(Arg(1)),
                    MaxAngle = Number(Arg(2)),
                };
            // Brackets with content are an error here, so that a misplaced argument is reported
            // and not silently lost.
            default:
                return args.Length == 0 ? null : throw new FormatException($"{type} takes nothing in brackets.");
        }

        // Called only for values that a type requires: "Timer_Elapsed(Grace)" fails at index 1
        // with "needs 2 or more values".
        string Arg(int index) =>
            index < args.Length
                ? args[index]
                : throw new FormatException($"{type} needs {index + 1} or more values in brackets.");
    }

    /// <summary>
    /// Tries a number first, then a constant, then a name of the type's enum. A constant therefore
    /// hides an enum value of the same name.
    /// </summary>
    float Threshold(ConditionType type, string value)
    {
        if (float.TryParse(value, CultureInfo.InvariantCulture, out var number))
            return number;
        if (_constants.TryGetValue(value, out var constant))
            return constant;
        if (!EnumValues.TryGetValue(type, out var kind))
            throw new FormatException(
                $"'{value}' is neither a number nor a constant.{Nearest.Hint(value, _constants.Keys)}"
            );
        return _enumNames.TryGetValue(kind, value, out var named)
            ? named
            : throw new FormatException(
                $"{kind.Name} has no '{value}'.{Nearest.Hint(value, _enumNames.NamesOf(kind))}"
            );
    }

    /// <summary>
    /// The invariant culture keeps "0.1" a tenth on machines whose language uses a decimal comma.
    /// </summary>
    static float Number(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"'{text}' is no number.");
}
