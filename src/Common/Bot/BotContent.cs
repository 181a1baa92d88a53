using System.Runtime.CompilerServices;
using Engine.Navigation;
using Engine.Trees;

namespace Pexa.Common.Bot;

/// <summary>The authored content for bots, from <c>content/bots</c>: behaviour trees and settings. It also knows what
/// the bots' heroes are capable of.</summary>
public sealed class BotContent
{
    public const string Folder = "bots",
        MainTree = "bot",
        SettingsFile = "settings.json";

    public sealed class Data
    {
        public BotSkillSettings Skill { get; set; } = new();
        public AttackDistanceSettings? AttackDistances { get; set; }
        public GraphCreatorSettings Links { get; set; } = new();
        public Vector3 DiveVelocity { get; set; }

        /// <summary>Type of the splines that bots jump at to hang from them.</summary>
        public SplineType Rope { get; set; }

        /// <summary>Type of the splines that bots jump onto to slide along them.</summary>
        public SplineType Rail { get; set; }
    }

    public BotContent(
        ContentFolder content,
        EnumNamesBlob enums,
        MovementRules movement,
        LocoStateMachine.LocoStateMachine machine,
        CharacterBlueprint hero
    )
    {
        var json = new AuthoredJson(GameConverters.For(enums));
        Settings = json.Read<Data>(content, $"{Folder}/{SettingsFile}");
        Trees = new TreeLibrary(content, Folder, json, typeof(BotContent).Assembly);
        Hero = new GraphCreatorData
        {
            JumpSpeed = Preset<JumpPreset>(machine, "Jump", LocoFeatureMask.Jump).JumpVelocity.Y,
            RunSpeed = Preset<LocomotionPreset>(machine, "Run", LocoFeatureMask.Locomotion).RunSpeedNominalMax,
            Gravity = movement.Gravity.Length(),
            PullUpHeight = movement.Checkers.PullUpCheckingPreset.PullUpMaxHeight,
            Radius = hero.Radius,
            Height = hero.Height,
        };
    }

    public Data Settings { get; }
    public TreeLibrary Trees { get; }
    public GraphCreatorData Hero { get; }
    public Vector3 DiveVelocity => Settings.DiveVelocity;

    readonly Dictionary<Hash128, (NavMeshData ground, GraphSceneBehaviour graph)> _navigationByMap = [];

    /// <summary>Returns the navigation mesh and the links of a map. They are calculated once.</summary>
    public (NavMeshData ground, GraphSceneBehaviour graph) NavigationOf(
        Hash128 map,
        Func<(NavMeshData, GraphSceneBehaviour)> bake
    )
    {
        lock (_navigationByMap)
            return _navigationByMap.TryGetValue(map, out var known) ? known : _navigationByMap[map] = bake();
    }

    static T Preset<T>(LocoStateMachine.LocoStateMachine machine, string state, LocoFeatureMask feature)
        where T : struct
    {
        var index = Array.FindIndex(machine.States, known => known.Name.Text == state);
        ref readonly var preset = ref machine.Presets.Find<T>(
            new LocoStateMachine.PresetKey((ushort)Math.Max(0, index), (long)feature)
        );
        return index < 0 || Unsafe.IsNullRef(in preset)
            ? throw new ContentException(
                $"Bots measure themselves by the state '{state}' with {feature}, which the hero lacks."
            )
            : preset;
    }
}
