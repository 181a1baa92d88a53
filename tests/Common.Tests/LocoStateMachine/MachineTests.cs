/*
 * Checks how machines written as JSON are baked, run and reported on, together with the presets,
 * animator requests, log lines and MessagePack bytes around them. Most tests of running machines
 * call Start, which bakes a text and puts it on the one entity, and then Tick, which moves the
 * shared context on by a tick and runs the executor over all machines in the world. TellAnimator
 * wraps Tick for tests about animation and needs StartAnimated first. Tests of baking alone use
 * the static Library and look at the result, the exception or the lines written to the log.
 */
using Engine.Animation;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Netcode;
using Engine.Physics;
using MessagePack;
using Pexa.Common;
using Pexa.Common.Animation;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Combat.FrameData;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Serialization;
using Pexa.Common.LocoStateMachine.Settings;
using Pexa.Common.MessagePack;
using Pexa.Generated;
using static Pexa.Common.LocoStateMachine.PresetKey.PresetType;

namespace Pexa.Tests;

/// <summary>
/// xUnit builds a new instance for each case, so world, entity and context start afresh, while the
/// static content and library are shared by all of them.
/// </summary>
public class MachineTests
{
    static readonly ContentFolder Content = ContentFolder.Find();
    static readonly MachineLibrary Library = new(Content, EnumNamesBlob.Read(Content));

    readonly World _world = new("test");
    readonly Entity _entity;
    /// <summary>
    /// The first Tick runs as tick 100. A tick lasts 1/30 s here, not 1/60, and the durations in
    /// the machines below have to be counted with that.
    /// </summary>
    WorldContext _context = new() { CurrentTick = new NetworkTick(99), DT = 1 / 30f };

    public MachineTests() => _entity = _world.Create();

    /// <summary>
    /// Looks the component up again on each use, so a test never holds a reference from before a
    /// tick.
    /// </summary>
    ref LocoStateMachineComponent Machine => ref _world.Get<LocoStateMachineComponent>(_entity);
    string State => Machine.CurrentStateName;

    /// <summary>
    /// Variables are found by their place in the buffer, which holds nothing until the first tick
    /// has filled it.
    /// </summary>
    float Var(int index) => _world.Buffer<VarSlot>(_entity)[index].Value;

    /// <summary>
    /// The buffers are added empty; the first tick fills the variables from the machine's own
    /// declarations.
    /// </summary>
    void Start(string json)
    {
        _world.Add(_entity, new LocoStateMachineComponent(Library.Bake(json, "test.json")));
        _world.AddBuffer<ContinuesLocoConditionData>(_entity);
        _world.AddBuffer<VarSlot>(_entity);
        _world.AddBuffer<TimerSlot>(_entity);
        _world.AddBuffer<ViewLocoSlot>(_entity);
    }

    /// <summary>
    /// The tick is advanced before the machines run, so they see the new one. Their changes to the
    /// world are collected and played back after the loop, because adding or removing components
    /// during the query would disturb it.
    /// </summary>
    void Tick(int count = 1)
    {
        var rules = new Singletons();
        while (count-- > 0)
        {
            _context.CurrentTick = _context.CurrentTick.Add(1);
            using var commands = _world.NewCommands();
            foreach (var row in _world.Query<LocoStateMachineComponent>())
                LocoStateMachineExecutor.Tick(
                    row,
                    new StateMachineContext
                    {
                        WorldContext = ref _context,
                        Singletons = ref rules,
                        CommandBuffer = commands,
                        TargetEntity = row.Entity,
                        Slots = row.Buffer<ViewLocoSlot>(),
                    }
                );
            commands.Playback();
        }
    }

    /// <summary>
    /// One tick enters A, takes the transition and enters B, with the actions in that order: 64 / 2
    /// = 32, then 32 / 4 = 8, then V divided by itself, which is 1. A feature counts as started
    /// only in the tick of entry, and A's feature is not reported since A was left in the same
    /// tick.
    /// </summary>
    [Fact]
    public void A_machine_starts_and_moves_on_in_its_first_tick()
    {
        Start(
            """
            {
              DefaultState: "A", Variables: { V: 64 },
              States: {
                A: { Features: { WallChecker: true }, Actions: [{ VarDiv: { Var: "V", Value: 2 } }],
                     Transitions: [{ To: "B", Conditions: ["System_AlwaysTrue"], Actions: ["Debug", { VarDiv: { Var: "V", Value: 4 } }] }] },
                B: { Features: { PullUpChecker: true }, Actions: [{ VarDiv: { Var: "V", Value: "V" } }] }
              }
            }
            """
        );
        Tick();
        Assert.Equal("B", State);
        Assert.Equal(1, Var(0));
        Assert.Equal("<b> 1</b> (Self)", Machine.LastTransitionName.Text);
        Assert.True(Machine.IsStart(LocoFeatureMask.PullUpChecker));
        Assert.False(Machine.IsStart(LocoFeatureMask.WallChecker));
        Tick();
        Assert.False(Machine.IsStart(LocoFeatureMask.PullUpChecker));
        Assert.True(Machine.IsEnabled(LocoFeatureMask.PullUpChecker));
    }

    /// <summary>
    /// In the first tick the time in the state is 0, so A is entered once: 64 / 2 = 32. In the
    /// second it is 1/30 s, A leads to itself and its action runs again, giving 16. The feature was
    /// on before, so it reports a restart and not a start.
    /// </summary>
    [Fact]
    public void A_way_back_into_the_same_state_enters_it_again()
    {
        Start(
            """
            { DefaultState: "A", Variables: { V: 64 }, States: { A: {
                Features: { WallChecker: true }, Actions: [{ VarDiv: { Var: "V", Value: 2 } }],
                Transitions: [{ To: "A", Conditions: ["Timeline_TimeInState > 0"] }] } } }
            """
        );
        Tick(2);
        Assert.Equal(16, Var(0));
        Assert.Equal(_context.CurrentTick, Machine.EntryTimeInState);
        Assert.True(Machine.IsRestart(LocoFeatureMask.WallChecker));
        Assert.False(Machine.IsStart(LocoFeatureMask.WallChecker));
    }

    /// <summary>
    /// The first tick sees the condition held for 0 s, so 15 ticks make 14/30 s and only the 16th
    /// reaches 0.5 s. The first transition has its 0.2 s far sooner, but must not fire while its
    /// other condition fails.
    /// </summary>
    [Fact]
    public void A_condition_with_a_time_passes_after_it_held_so_long()
    {
        Start(
            """
            { DefaultState: "A", States: { A: { Transitions: [
                { To: "B", Conditions: ["Character_InJump", "System_AlwaysTrue for 0.2"] },
                { To: "B", Conditions: ["System_AlwaysTrue for 0.5"] }] }, B: {} } }
            """
        );
        Tick(15);
        Assert.Equal("A", State);
        Tick();
        Assert.Equal("B", State);
    }

    /// <summary>
    /// If a missing component merely read as "not grounded", the negation would turn it into true
    /// and lead to B. The condition has to fail as a whole, negated or not.
    /// </summary>
    [Fact]
    public void A_missing_component_is_logged_and_the_condition_false()
    {
        var lines = new List<string>();
        void Listen(LogLine line) => lines.Add(line.Message);
        Start(
            """{ DefaultState: "A", States: { A: { Transitions: [{ To: "B", Conditions: ["not Character_Grounded"] }] }, B: {} } }"""
        );
        Log.Written += Listen;
        Tick();
        // The log's event is static and outlives the test, so a listener left on it would go on
        // collecting lines from other tests.
        Log.Written -= Listen;
        Assert.Equal("A", State);
        Assert.Contains("Trying to get unexisting component KinematicCharacterBody", lines);
    }

    /// <summary>
    /// The first 100 ticks let the code be compiled and the buffers grow, which may allocate. The
    /// machine goes round from A to B and back in under ten ticks, so the measured part covers
    /// entries, transitions, timers and timed conditions many times. Tick itself is measured too
    /// and must stay free of allocations.
    /// </summary>
    [Fact]
    public void A_tick_allocates_nothing()
    {
        Start(
            """
            { DefaultState: "A", Timers: ["T"], States: {
                A: { Actions: [{ TimerStart: { Timer: "T", Value: 1 } }], Transitions: [{ To: "B", Conditions: ["System_AlwaysTrue for 0.05"] }] },
                B: { Transitions: [{ To: "A", Conditions: ["Timeline_TimeInState > 0.1"] }] } } }
            """
        );
        Tick(100);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Tick(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// A preset is found by state, mode, transition, kind of place and index in its list. The first
    /// state written has number 1, while transitions and actions count from 0.
    /// </summary>
    [Fact]
    public void Presets_belong_to_the_place_where_they_were_written()
    {
        var machine = Library.Bake(
            """
            {
              DefaultState: "A", Slots: ["Door"],
              Groups: { G: [{ To: "A", Priority: 3, Actions: ["Debug", { AddVelocity: { Velocity: [0, 5, 0] } }] }] },
              States: { A: {
                Groups: ["G"], Features: { Jump: { JumpVelocity: [0, 7, 0] }, Locomotion: "hero-run" },
                Actions: [{ SpawnItem: "Mallet" }, { Slots_EnableEntity: "door" }, { SetPlayerHealth: { Data: "yj+AAAA=" } }],
                Transitions: [{ To: "A", Mute: true }, { To: "A", Priority: -1 }] } }
            }
            """,
            "test.json"
        );
        var presets = machine.Presets;
        Assert.Equal(7, presets.Find<JumpPreset>(new PresetKey(1, (long)LocoFeatureMask.Jump)).JumpVelocity.Y);
        // Here the preset is given by the name "hero-run" and comes from the content, while Jump
        // above has its values written in place.
        Assert.True(
            presets.Find<LocomotionPreset>(new PresetKey(1, (long)LocoFeatureMask.Locomotion)).RunSpeedNominalMax > 5
        );
        // SpawnItem is action 0 of the state, and the item's name has become its number.
        // SetPlayerHealth below is action 2, because actions of other modes count as well.
        Assert.Equal(
            1,
            presets.Find<ItemType>(new PresetKey(1, (long)ActionMode.SpawnItem, 0, ForActionInState, 0)).EnumValue
        );
        Assert.Equal(
            1,
            presets.Find<float>(new PresetKey(1, (long)ActionMode.SetPlayerHealth, 0, ForActionInState, 2))
        );
        // The group's transition is number 0, and AddVelocity comes after Debug in its list, hence
        // index 1.
        Assert.Equal(
            5,
            presets
                .Find<AddVelocityPreset>(new PresetKey(1, (long)ActionMode.AddVelocity, 0, ForActionInTransition, 1))
                .Velocity.Y
        );
        // The muted transition is left out and takes no number. The name says whether a transition
        // came from a group or from the state itself.
        Assert.Equal(
            ["<b> 1</b> (G)", "<b> 2</b> (Self)"],
            machine.States[1].Transitions.Select(transition => transition.Name.Text)
        );
        // The same mode and index, asked for as an action of the state, must find nothing: the
        // kind of place keeps the two lists apart.
        Assert.False(
            presets.TryGet<AddVelocityPreset>(
                new PresetKey(1, (long)ActionMode.AddVelocity, 0, ForActionInState, 1),
                out _
            )
        );
    }

    /// <summary>
    /// Rows that hold "}], Features" close the list of transitions early and end by opening a list
    /// of actions, so the brackets that follow in the template still fit. That lets them put a
    /// mistake into the state itself.
    /// </summary>
    [Theory]
    [InlineData("""{ To: "Bb" }""", "there is no state 'Bb'. Did you mean 'B'?")]
    [InlineData(
        """{ To: "B", Conditions: ["Timer_Finished(Graze)"] }""",
        "this machine declares no timer 'Graze'. Did you mean 'Grace'?"
    )]
    [InlineData(
        """{ To: "B", Conditions: ["Character_Grouned"] }""",
        "there is no condition 'Character_Grouned'. Did you mean 'Character_Grounded'?"
    )]
    [InlineData(
        """{ To: "B", Actions: ["AddVelocity"] }""",
        "Invalid preset Pexa.Common.LocoStateMachine.Settings.AddVelocityPreset in state 1 transition 0 mode 7"
    )]
    [InlineData(
        """{ To: "B", Actions: [{ AddVelocity: { Velocty: [0, 1, 0] } }] }""",
        "AddVelocityPreset has no 'Velocty'. Did you mean 'Velocity'?"
    )]
    [InlineData(
        """{ To: "B", Actions: [{ Slots_EnableEntity: "Dor" }] }""",
        "this machine declares no slot 'Dor'. Did you mean 'Door'?"
    )]
    [InlineData("""{ To: "None" }""", "nothing may lead to 'None'")]
    [InlineData("""{ To: "B", Conditions: ["World_GroundMaterial > 1"] }""", "compare it with = or !=")]
    [InlineData("""{ To: "B", Conditions: ["Character_VelocityHorizontal"] }""", "is a measurement")]
    [InlineData("""{ To: "B", Actions: [{ VarInc: "Grace" }] }""", "VarInc needs a variable")]
    [InlineData("""{ To: "B" }], Features: { Ragdoll: false }, Actions: [""", "leave it out")]
    [InlineData("""{ To: "B" }], Features: { PlayEffectInState: {} }, Actions: [""", "IntervalEffects")]
    [InlineData("""{ To: "A" }""", "nothing leads to the state 'B'")]
    public void A_mistake_is_told_with_its_line(string transition, string message)
    {
        var json =
            $"{{ DefaultState: 'A', Timers: ['Grace'], Slots: ['Door'],\n States: {{ A: {{ Transitions: [\n{transition}] }},\n B: {{}} }} }}";
        var error = Assert.Throws<ContentException>(() => Library.Bake(json, "test.json"));
        Assert.Contains(
            error.Message.Split('\n'),
            line =>
                line.Contains(message) && line.StartsWith(message.Contains("leads") ? "test.json(4," : "test.json(3,")
        );
    }

    /// <summary>
    /// Such a name is known but nothing carries it out. Baking goes through and only logs a line
    /// for each, with the machine's name and the line of the text, which is 2 for both here.
    /// </summary>
    [Fact]
    public void A_condition_or_action_without_code_behind_it_is_told_with_its_machine()
    {
        var lines = new List<string>();
        void Listen(LogLine line) => lines.Add(line.Message);
        Log.Written += Listen;
        Library.Bake(
            """
            { DefaultState: "A", States: { A: { Transitions: [
                { To: "A", Conditions: ["Character_Carrying"], Actions: ["KnockoutTag"] }] } } }
            """,
            "test.json"
        );
        Log.Written -= Listen;
        Assert.Contains(lines, line => line.Contains("test.json(2,") && line.Contains("'Character_Carrying'"));
        Assert.Contains(lines, line => line.Contains("test.json(2,") && line.Contains("'KnockoutTag'"));
    }

    [Fact]
    public void All_machines_of_the_game_can_be_baked_and_nothing_in_them_is_idle()
    {
        var warnings = new List<string>();
        void Listen(LogLine line)
        {
            if (line.Message.Contains("machines"))
                warnings.Add(line.Message);
        }
        Log.Written += Listen;
        // A library of its own, built after the listener is attached, so that warnings from
        // building it are heard too. The static one may have given its warnings earlier, in
        // another test.
        var library = new MachineLibrary(Content, EnumNamesBlob.Read(Content));
        foreach (var file in Content.Names("machines"))
            Assert.NotEmpty(library[Path.GetFileNameWithoutExtension(file)].States);
        Log.Written -= Listen;
        Assert.Empty(warnings);
    }

    /// <summary>
    /// Traces five ticks. The first enters A and sends all of its parameters; the second moves to B
    /// and takes back the bool State_Run, while HorSpeed stays as it is. The third is silent, the
    /// fourth resets VerSpeed after its lifetime, and the fifth shows that this happens once.
    /// </summary>
    [Fact]
    public void Animators_follow_the_state()
    {
        StartAnimated(
            """
            { DefaultState: "A", States: {
                A: { AnimationParams: { State_Run: true, Jump_StateTrigger: true, HorSpeed: 2, VerSpeed: { Value: 1, Lifetime: 0.05 } },
                     Transitions: [{ To: "B", Conditions: ["Timeline_TimeInState > 0"] }] },
                B: {} } }
            """
        );
        Assert.Equal(["State_Run=1", "Jump_StateTrigger!", "HorSpeed=2", "VerSpeed=1"], TellAnimator());
        Assert.Equal(["State_Run=0"], TellAnimator());
        Assert.Empty(TellAnimator());
        // The delayed reset is sent with the hash of the parameter, not its name, so the expected
        // text is built from the hash.
        Assert.Equal([new ParameterKey("VerSpeed").Hash + "=0"], TellAnimator());
        Assert.Empty(TellAnimator());
    }

    /// <summary>
    /// The second number is the index of the call that sees a reset. Set in call 0, the old
    /// lifetime would end in call 3. B sets the parameter again in call 1: with a new lifetime the
    /// reset moves to call 4, without one it never comes.
    /// </summary>
    [Theory]
    [InlineData("2", "")]
    [InlineData("{ Value: 2, Lifetime: 0.05 }", "4")]
    public void A_parameter_that_is_set_again_forgets_its_old_lifetime(string again, string clearedAfter)
    {
        StartAnimated(
            $$"""
            { DefaultState: "A", States: {
                A: { AnimationParams: { VerSpeed: { Value: 1, Lifetime: 0.05 } },
                     Transitions: [{ To: "B", Conditions: ["Timeline_TimeInState > 0"] }] },
                B: { AnimationParams: { VerSpeed: {{again}} } } } }
            """
        );
        // Evaluated lazily: the ten ticks run while string.Join goes through the sequence, so it
        // may be walked only once.
        var cleared = Enumerable.Range(0, 10).Where(_ => TellAnimator().Any(request => request.EndsWith("=0")));
        Assert.Equal(clearedAfter, string.Join(' ', cleared));
    }

    /// <summary>
    /// Adds the buffers that UpdateAnimatorHandle works on, which Start leaves out.
    /// </summary>
    void StartAnimated(string json)
    {
        Start(json);
        _world.AddBuffer<SetAnimationParameter>(_entity);
        _world.AddBuffer<SetPickupAnimationParameter>(_entity);
        _world.AddBuffer<DelayedAnimatorParam>(_entity);
        _world.AddBuffer<DelayedPickupAnimatorParam>(_entity);
    }

    /// <summary>Runs one tick, and returns what the animator is told in it.</summary>
    string[] TellAnimator()
    {
        var requests = _world.Buffer<SetAnimationParameter>(_entity);
        // Emptied first, so that the result holds this tick's requests alone. The machine then
        // ticks before the handler reads which state it is in.
        requests.Clear();
        Tick();
        UpdateAnimatorHandle.Execute(
            ref Machine,
            requests,
            _world.Buffer<SetPickupAnimationParameter>(_entity),
            _world.Buffer<DelayedAnimatorParam>(_entity),
            _world.Buffer<DelayedPickupAnimatorParam>(_entity),
            _context
        );
        return [.. requests.Span.ToArray().Select(Text)];

        // Bool and float share the same bits. Those of a float such as 1 or 2 read as a huge
        // integer, so anything above 1 is shown as a float, while 0 and 1 are shown as they are.
        static string Text(SetAnimationParameter request) =>
            request.IsTrigger
                ? $"{request.Param}!"
                : $"{request.Param}={(request.Value.Int > 1 ? request.Value.Float : request.Value.Int)}";
    }

    /// <summary>
    /// The recipe turns the machine's name into a baked machine through Library.Converter, and the
    /// names of children into their entities.
    /// </summary>
    [Fact]
    public void A_template_names_its_machine_and_binds_its_slots()
    {
        var recipes = new EntityRecipes([Library.Converter], typeof(LocoStateMachineComponent).Assembly);
        var recipe = recipes.Parse(
            """
            {
              LocoStateMachineComponent: { StateMachine: "lift" }, ContinuesLocoConditionData: [], TimerSlot: [], VarSlot: [],
              ViewLocoSlot: [
                { Name: "Lamp", Value: "lamp", Type: "Visual, Effect" },
                { Name: "Lift", Value: "platform", Type: "MovingPlatform", OffsetFromBoneRot: [0, 90, 0] }],
              Children: { lamp: {}, platform: {} }
            }
            """,
            "lift.json"
        );
        var lift = recipes.Build(_world, recipe, "lift.json");
        // Runs the built machine too, since Tick goes over all machines in the world. Only with
        // this tick do the empty timer and variable buffers get their one entry each.
        Tick();
        // Slot 0 is the entry Lift, though it is written second: the turn of 90 degrees is its
        // own, and sin 45° = 0.7071 is the Y part of that rotation.
        var slot = _world.Buffer<ViewLocoSlot>(lift)[0];
        Assert.Equal(_world.Buffer<LinkedEntity>(lift)[2].Value, slot.Value);
        Assert.Equal(0.7071068f, slot.OffsetFromBoneRot.Y, 1e-6f);
        Assert.Equal((1, 1), (_world.Buffer<TimerSlot>(lift).Length, _world.Buffer<VarSlot>(lift).Length));
        Assert.Equal("Waiting", _world.Get<LocoStateMachineComponent>(lift).CurrentStateName);
    }

    /// <summary>
    /// The context must not exist until there is a FrameDataComponent; from the next update on it
    /// mirrors the world's name, tick, rate and gravity.
    /// </summary>
    [Fact]
    public void The_world_context_follows_the_ticks()
    {
        using var game = new World("arena");
        game.AddSystems(typeof(WorldContext).GetNestedTypes().Where(type => !type.IsAbstract));
        game.AddSystem<PhysicsWorldSystem>();
        _ = new LocalTicks(game);
        game.SetSingleton(new PhysicsStep { Gravity = new(0, -20, 0) });
        game.Time = new WorldTime(0, 1 / 60f);
        game.Update();
        Assert.False(game.HasSingleton<WorldContext>());

        game.Create(new FrameDataComponent());
        game.Update();
        var now = game.Singleton<WorldContext>();
        Assert.Equal(
            ("arena", game.Singleton<NetworkTime>().ServerTick, 60, -20f),
            (now.WorldName.Text, now.CurrentTick, now.SimulationTickRate, now.Gravity.Y)
        );
        Assert.Equal(1 / 60f, now.DT);
        Assert.NotNull(now.PhysicsWorld);
        // An invalid tick never counts as older, so the comparison gives false instead of failing.
        Assert.False(now.CurrentTickIsNewerThan(NetworkTick.Invalid));
        Assert.Throws<ArgumentOutOfRangeException>(() => now.LogInternal("", (LogLevel)5));
    }

    /// <summary>
    /// The first-time flag tells a new tick from one that is predicted again. Without the loop flag
    /// the line belongs to neither.
    /// </summary>
    [Theory]
    [InlineData((NetworkTimeFlags)0, "OutsidePredictionLoop")]
    [InlineData(NetworkTimeFlags.InPredictionLoop, "Re-simulate")]
    [InlineData(NetworkTimeFlags.InPredictionLoop | NetworkTimeFlags.FirstTimeFullyPredicting, "Forward")]
    public void A_line_of_the_log_says_in_which_pass_it_was_written(NetworkTimeFlags flags, string phase)
    {
        var lines = new List<string>();
        void Listen(LogLine line) => lines.Add(line.Message);
        _context.WorldName = "arena";
        _context.NT = new NetworkTime { Flags = flags };
        Log.Written += Listen;
        _context.Log("ready");
        Log.Written -= Listen;
        Assert.Contains($"[{_context.CurrentTick}][{phase}][arena] ready", lines);
    }

    [Fact]
    public void Colours_are_blended_as_light()
    {
        GradientColorKey[] keys = [new(new(1, 0, 0, 1), 0), new(new(0, 0, 1, 1), 0.5f), new(new(0, 1, 0, 1), 1)];
        var linear = new GradientBlob(keys, [new(0, 0), new(1, 1)], colorSpace: ColorSpace.Linear);
        // 0.75 lies halfway between blue at 0.5 and green at 1, so both give a half. Alpha has
        // keys of its own and rises evenly from 0 to 0.75.
        Assert.Equal(new(0, 0.5f, 0.5f, 0.75f), linear.Evaluate(0.75f));
        // Without a colour space given, the blend is made in linear light and turned back to sRGB:
        // half the light of red is 0.735, not 0.5.
        Assert.Equal(0.735f, new GradientBlob(keys, []).Evaluate(0.25f).X, 0.001f);
        // In fixed mode a time of 1.5, past the last key, gives red, the colour of the first key.
        // A gradient without keys gives 0 and does not fail.
        Assert.Equal(1, new GradientBlob(keys, [new(1, 0), new(0, 1)], GradientMode.Fixed).Evaluate(1.5f).X, 1e-6f);
        Assert.Equal(0, new GradientBlob([], []).Evaluate(0).X);
    }

    /// <summary>
    /// Stored presets depend on these bytes, so a change of the format would make them unreadable.
    /// The name of a slot is written as it is, while its hash ignores case.
    /// </summary>
    [Fact]
    public void Preset_bytes_have_a_fixed_form()
    {
        Assert.Equal("CCC8", Convert.ToHexString(MessagePackUtility.Serialize(new ItemType(200))));
        Assert.Equal("A448616E64", Convert.ToHexString(MessagePackUtility.Serialize(new LocoViewSlot("Hand"))));
        Assert.Equal(
            new LocoViewSlot("hand").Hash,
            MessagePackUtility.Deserialize<LocoViewSlot>([0xA4, 0x48, 0x61, 0x6E, 0x64]).Hash
        );
        // An array of three: the integer 1, the float 0.5 and a string of five letters, without
        // names of fields.
        var parameter = MessagePackUtility.Serialize(new AnimationParameterData(1, 0.5f, "Speed"));
        Assert.Equal("9301CA3F000000A55370656564", Convert.ToHexString(parameter));
        // A FixedString32 has room for 29 bytes of text; the rest of the 40 is cut off without an
        // error.
        Assert.Equal(
            29,
            MessagePackUtility.Deserialize<FixedString32>(MessagePackUtility.Serialize(new string('x', 40))).Text.Length
        );
        // In a plain string of 80 the third byte would be the first 'x', which is 120. The 98
        // shows that long values are written in another form.
        Assert.Equal(98, MessagePackUtility.Serialize(new string('x', 80))[2]);
    }

    /// <summary>
    /// Fields missing at the end keep their defaults, down to an empty array, and elements beyond
    /// the third are skipped, like the 7 in the second row. The second row also shows an integer 2
    /// read as a float.
    /// </summary>
    [Theory]
    [InlineData("9201CA3F000000", 1, 0.5f, null)]
    [InlineData("940102A16107", 1, 2, "a")]
    [InlineData("90", 0, 0, null)]
    public void Bytes_of_a_parameter_may_be_short_or_go_on(string bytes, int type, float value, string? name)
    {
        var parameter = MessagePackUtility.Deserialize<AnimationParameterData>(Convert.FromHexString(bytes));
        Assert.Equal((type, value, name), (parameter.Type, parameter.Value, parameter.Name));
    }

    /// <summary>
    /// 0xC0 is MessagePack's nil. A struct cannot stand for it, so reading throws instead of giving
    /// a default; the serializer wraps the formatter's own exception, hence the look at the inner
    /// one.
    /// </summary>
    [Fact]
    public void Bytes_without_a_value_are_refused()
    {
        var error = Assert.Throws<MessagePackSerializationException>(() =>
            MessagePackUtility.Deserialize<AnimationParameterData>([0xC0])
        );
        Assert.Equal("typecode is null, struct not supported", error.InnerException?.Message);
        Assert.Throws<MessagePackSerializationException>(() => MessagePackUtility.Deserialize<LocoViewSlot>([0xC0]));
    }

    /// <summary>Transitions of equal priority must be tried in this order, since machines rely on it.</summary>
    [Theory]
    [InlineData("0 0 1", "3 2 1")]
    [InlineData("5 -3 0", "1 3 2")]
    [InlineData("0 0", "1 2")]
    [InlineData("0 0 1 0", "3 1 2 4")]
    public void Transitions_are_tried_by_priority(string priorities, string order)
    {
        // Higher priorities go first, but equal ones do not always keep the written order: "0 0 1"
        // gives 3 2 1, while "0 0 1 0" gives 3 1 2 4. Replacing the sort with a stable one would
        // turn the first into 3 1 2 and change how machines behave.
        var transitions = priorities
            .Split(' ')
            .Select(priority => $"{{ To: 'A', Conditions: ['System_AlwaysTrue'], Priority: {priority} }}");
        var machine = Library.Bake(
            $"{{ DefaultState: 'A', States: {{ A: {{ Transitions: [{string.Join(',', transitions)}] }} }} }}",
            "test.json"
        );
        // In a name such as "<b> 1</b> (Self)" the character at index 4 is the number, as long as
        // it has one digit.
        Assert.Equal(order, string.Join(' ', machine.States[1].Transitions.Select(one => one.Name.Text[4])));
    }

    /// <summary>
    /// The hash starts from 218491 for all zeros and grows by 2401 for each state and 343 for each
    /// unit of the mode, whose upper and lower halves are first joined by XOR. So 1L &lt;&lt; 37
    /// counts as 32: 218491 + 4 × 2401 + 32 × 343 = 239071. A mode of -1 counts as 0, which leaves
    /// 218491 - 2401 = 216090.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 0, 218491)]
    [InlineData(1, 2, 0, 0, 0, 221578)]
    [InlineData(4, 1L << 37, 0, 0, 0, 239071)]
    [InlineData(-1, -1, 0, 0, 0, 216090)]
    public void Preset_keys_have_a_fixed_hash(int state, long mode, int transition, int type, int place, int hash) =>
        Assert.Equal(hash, new PresetKey(state, mode, transition, (PresetKey.PresetType)type, place).GetHashCode());
}
