/*
 * Runs the systems for skins, colours, outlines, shaking, cloth and shadows in a small local
 * world, with no match or server, and checks the components they leave behind. The constructor
 * makes one hero and registers the systems that load and colour its body; a test then adds the
 * components and singletons its own systems read, registers those and steps frames with Run. The
 * body is an entity apart from the hero, reached through ActualSkinData.GradeEntity, and it takes
 * three frames to load, so tests run frames before they touch it. Ticks stand still unless a test
 * sets them, which lets it pick the exact moment to look at.
 */
using System.Numerics;
using Engine.Character;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Netcode;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Client.Bounds.Outline;
using Pexa.Client.Character;
using Pexa.Client.Cloth;
using Pexa.Client.Quality;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Character;
using Pexa.Common.Character.Skins;
using Pexa.Common.Character.Systems;
using Pexa.Common.Combat.Shake.Components;
using Pexa.Common.Enums;
using Pexa.Common.GameFlow;
using Pexa.Common.Input;
using Pexa.Common.LevelManagement.Bounds;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Settings;
using Pexa.Common.Palette;
using Pexa.Common.Player;
using Pexa.Common.Requests;
using Pexa.Common.Structs;
using Pexa.Common.Team;
using Pexa.Common.Utils;
using Pexa.Utils.Animator;
using Pexa.Utils.Extensions;

namespace Pexa.Tests;

/// <summary>Tests how characters look, and what they wear.</summary>
public sealed class CharacterLookTests : IDisposable
{
    /// <summary>
    /// Read from the content folder once and shared, while xUnit builds a new instance, and so a
    /// new world and hero, for each test.
    /// </summary>
    static readonly SkinContent Skins = new(ContentFolder.Find());

    /// <summary>
    /// An error reported by a system is thrown again as an exception, with the first one inside, so
    /// a failing system fails the test instead of passing unseen.
    /// </summary>
    readonly World _world = new("LocalWorld")
    {
        OnError = (_, error) => throw new InvalidOperationException(error.Message, error),
    };
    readonly Entity _hero;

    public CharacterLookTests()
    {
        var templates = new TemplateLibrary();
        Skins.AddTo(templates);
        _world.UseTemplates(templates);
        // Tests read singletons such as PaletteComponent and CharacterSkinReferenceMapBlob without
        // setting them, so they depend on what is set up here.
        Skins.AddTo(_world);
        // The entity starts with the Skin component that Find returns. That component is the wish;
        // ActualSkinData, added next, tells what has come of it.
        _hero = _world.Create(Skins.Find("tik"));
        _world.Add<ActualSkinData>(_hero);
        _world.Add<GradeLink>(_hero);
        _world.Add<WithCleanUpBuffer>(_hero);
        _world.Add(_hero, LocalTransform.Identity);
        _world.AddSystems([
            typeof(TemplateLoadSystem),
            typeof(UpdateSkinSystem),
            typeof(UpdateSkinColorSystem),
            typeof(CharacterColorFillSystem),
        ]);
        _world.Time = new WorldTime(0, 1 / 60f);
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Returned by reference, so that a test can write through it, as with Actual.SkinColor = null,
    /// and change the component itself and not a copy.
    /// </summary>
    ref ActualSkinData Actual => ref _world.Get<ActualSkinData>(_hero);
    /// <summary>
    /// Counts the bodies in the whole world, so one left behind by an earlier skin shows up as a
    /// number too high.
    /// </summary>
    int Bodies => _world.Query<CharacterVisualBody>().Count;

    void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            _world.Update();
    }

    /// <summary>
    /// The status is noted after each single frame, so a step that is left out or takes two frames
    /// fails the test. Other tests rely on these three frames when they call Run(3) before using
    /// the body.
    /// </summary>
    [Fact]
    public void A_body_is_seen_from_the_frame_after_it_was_made()
    {
        List<SkinGradeLoadedStatus> seen = [];
        for (var i = 0; i < 3; i++)
        {
            Run(1);
            seen.Add(Actual.LoadingStatus);
        }
        Assert.Equal(
            [
                SkinGradeLoadedStatus.GradeLoading,
                SkinGradeLoadedStatus.GradeWaitForAnimatorInitialization,
                SkinGradeLoadedStatus.GradeLoaded,
            ],
            seen
        );
        Assert.Equal(Actual.GradeEntity, _world.Get<GradeLink>(_hero).Grade);
    }

    [Fact]
    public void Only_the_latest_wish_becomes_a_body_and_impossible_ones_change_nothing()
    {
        // After one frame the first body is still at GradeLoading. Changing the grade now checks
        // that the unfinished body is dropped: four frames later there is one body, of grade 2,
        // and not two.
        Run(1);
        _world.Get<Skin>(_hero).Grade = 2;
        Run(4);
        Assert.Equal((1, (byte?)2), (Bodies, Actual.Grade));

        // The entity is remembered, because a count of one would also be right if the body had
        // been torn down and built again.
        var body = Actual.GradeEntity;
        // One wish has a grade that cannot be had, the other an unknown id. Both must leave the
        // present body in place.
        foreach (var wrong in (Skin[])[new Skin { Id = 6, Grade = 3 }, new Skin { Id = 999 }])
        {
            _world.Get<Skin>(_hero) = wrong;
            Run(3);
            Assert.Equal((1, body), (Bodies, Actual.GradeEntity));
        }

        // The hero goes one frame after a new wish, while that body is still loading. Neither the
        // shown body nor the half-loaded one may outlive it.
        _world.Get<Skin>(_hero) = Skins.Find("gulp");
        Run(1);
        _world.Destroy(_hero);
        Run(3);
        Assert.Equal(0, Bodies);
    }

    [Fact]
    public void A_body_that_was_shown_stays_loaded()
    {
        _world.AddSystem<CharactersViewCacheSystem>();
        // The third skin repeats the first, so three changes must give two cache entries. Four
        // frames for each are one more than loading takes.
        foreach (var name in (string[])["tik", "gulp", "tik"])
        {
            _world.Get<Skin>(_hero) = Skins.Find(name);
            Run(4);
        }
        var cached = _world.SingletonBuffer<CharacterViewCacheSingleton>();
        Assert.Equal(2, cached.Length);
        // An entry alone is not enough: its entity must still hold the TemplateResult, or the
        // template would have to be loaded again.
        foreach (var entry in cached)
            Assert.True(_world.Has<TemplateResult>(entry.CacheEntity));
    }

    [Fact]
    public void Bodies_have_the_colours_chosen_or_those_of_their_skin()
    {
        Run(3);
        var colors = _world.Singleton<PaletteComponent>().Palette;
        _world.Add<SkinColor>(Actual.GradeEntity); // as where it is drawn
        // The body was coloured before it had the SkinColor component. Clearing the noted colour
        // leaves a difference for the next frame to act on, so the new component gets its value.
        Actual.SkinColor = null;
        _world.Get<Skin>(_hero).HairColor = 1;
        Run(1);
        // No skin colour was chosen, so the skin's own one, "sky", is expected, while the hair has
        // the chosen palette index 1.
        Assert.Equal(
            colors.GetColorByIndex(Skins.Palette.IndexOf("sky")),
            _world.Get<SkinColor>(Actual.GradeEntity).Value
        );
        Assert.Equal(colors.GetColorByIndex(1), _world.Get<HairColor>(Actual.GradeEntity).Value);
    }

    [Fact]
    public void A_hit_flashes_and_fades()
    {
        Run(3);
        // With 60 ticks a second, the ticks that Flash is given below are 0, 2, 10 and 20 ticks
        // after the start, or about 0, 33, 167 and 333 milliseconds.
        _world.SetSingleton(new WorldContext { SimulationTickRate = 60 });
        _world.SetSingleton(new NetworkTime { ServerTick = new NetworkTick(100) });
        _world.Add(_hero, new LocoStateMachineComponent());
        _world.Add(
            _hero,
            new ColorFillComponent { StartTick = new NetworkTick(100), Hash = NameHash<ColorFillPreset>.Of("Hit") }
        );
        _world.Add<DamageFlashMaterialProperty>(Actual.GradeEntity);
        float[] alphas = [.. new uint[] { 100, 102, 110, 120 }.Select(Flash)];
        // The limits are loose so that the curve of the preset can be tuned, but the last value
        // must be exactly 0, as a remainder would tint the body for good. The message lists the
        // four values when one is off.
        Assert.True(
            alphas[0] > 0.3f && alphas[1] > 0.1f && alphas[2] is > 0.02f and < 0.1f && alphas[3] == 0,
            string.Join(", ", alphas)
        );

        // Moves the tick through the reference to the singleton, then runs one frame so that the
        // systems write the value for that tick.
        float Flash(uint tick)
        {
            _world.Singleton<NetworkTime>().ServerTick = new NetworkTick(tick);
            Run(1);
            return _world.Get<DamageFlashMaterialProperty>(Actual.GradeEntity).Value;
        }
    }

    /// <summary>All heroes are made anew when play begins, and take over the bodies of the old ones.</summary>
    [Fact]
    public void What_marked_the_last_hero_does_not_stay_on_the_body()
    {
        _world.SetSingleton(new WorldContext { SimulationTickRate = 60 });
        _world.SetSingleton(new NetworkTime { ServerTick = new NetworkTick(100) });
        _world.SetSingleton(new GameFlowData());
        _world.AddSystems([typeof(KeepBodySystem), typeof(SetOutlineSystem)]);
        _world.Add<CharacterTag>(_hero);
        _world.Add<Identity>(_hero);
        _world.Add<OwnedLocally>(_hero);
        // The component is there but disabled, so this hero is not the player's own and its
        // outline comes from the area mark.
        _world.SetEnabled<OwnedLocally>(_hero, false);
        _world.Add<PlayerLink>(_hero);
        _world.Add<LocoStateMachineComponent>(_hero);
        _world.Add(_hero, new Health { Hp = 1 });
        _world.Add<AreaOutlineComponent>(_hero);
        _world.Add<ColorFillComponent>(_hero);
        Run(3);
        var body = Actual.GradeEntity;
        // Added only now because the body does not exist before the frames above have run.
        _world.Add<OutlineColorMaterialProperty>(body);
        _world.Add<DamageFlashMaterialProperty>(body);

        var red = new Color(1, 0, 0);
        // Both marks carry the current tick, 100, so they are in force in the very next frame.
        _world.Set(_hero, new AreaOutlineComponent { LastTick = new NetworkTick(100), Color = red });
        _world.Set(
            _hero,
            new ColorFillComponent { StartTick = new NetworkTick(100), Hash = NameHash<ColorFillPreset>.Of("Hit") }
        );
        Run(1);
        Assert.Equal<Vector4>(red, _world.Get<OutlineColorMaterialProperty>(body).Value);
        Assert.True(_world.Get<DamageFlashMaterialProperty>(body).Value > 0);

        // The copy takes over the components of the old hero, including the link to the body and
        // both marks. Resetting these three leaves it with nothing, so only KeepBodySystem can
        // give it the body.
        var next = _world.Instantiate(_hero);
        _world.Set(next, new ActualSkinData());
        _world.Set(next, new AreaOutlineComponent());
        _world.Set(next, new ColorFillComponent());
        // Destroyed before the next frame, so that one update sees both the body without its hero
        // and the new hero without a body.
        _world.Destroy(_hero);
        Run(1);
        // The same entity proves that the body was handed over and not built anew. Its material
        // properties still held the red and the flash of the last frame, so they must be written
        // back although the new hero has no marks.
        Assert.Equal(body, _world.Get<ActualSkinData>(next).GradeEntity);
        Assert.Equal<Vector4>(SkinContent.Contour, _world.Get<OutlineColorMaterialProperty>(body).Value);
        Assert.Equal(0, _world.Get<DamageFlashMaterialProperty>(body).Value);
    }

    /// <summary>The effect lasts for 60 ticks from tick 100 on.</summary>
    [Theory]
    [InlineData(99, false, false)]
    [InlineData(115, false, true)]
    [InlineData(115, true, true)]
    [InlineData(160, false, false)]
    public void A_body_trembles_for_a_while_and_not_into_the_ground(uint tick, bool isGrounded, bool trembles)
    {
        // Tick 99 is before the start, 115 is 15 ticks or a quarter of a second into the effect,
        // and 160 is the first tick after it, so the end does not count.
        Run(3);
        // The intensity is constant, so only the duration can end the effect: 1 second at 60 ticks
        // each. The directions leave out Z, which must therefore stay at 0 in all cases.
        var preset = new ShakePresetBlob
        {
            Duration = 1,
            Frequency = 10,
            IntensityCurve = BlobAnimationCurve.Constant(1),
            ShakeDirections = new Vector3(1, 1, 0),
            DisableYShakeIfGrounded = true,
        };
        var storage = new ShakeStorageBlob(new Dictionary<string, ShakePresetBlob> { ["Any"] = preset });
        _world.SetSingleton(new ShakePresetStorageSingleton { Data = storage });
        _world.SetSingleton(new WorldContext { SimulationTickRate = 60, CurrentTick = new NetworkTick(tick) });
        _world.Add(_hero, new KinematicCharacterBody { IsGrounded = isGrounded });
        _world.Add(
            _hero,
            new CharacterShakeComponent { BeginTick = new NetworkTick(100), PresetID = storage.Map.Keys.First() }
        );
        // Starting from the identity makes the position after the frame equal to the offset of the
        // shake alone.
        _world.Set(Actual.GradeEntity, new LocalToWorld(Matrix4x4.Identity));
        _world.AddSystem<CharacterShakeUpdateSystem>();
        Run(1);
        var moved = _world.Get<LocalToWorld>(Actual.GradeEntity).Position;
        // X moves whenever the body trembles, Y only in the air. At tick 115 this gives (true,
        // true, false) in the air and (true, false, false) on the ground.
        Assert.Equal((trembles, trembles && !isGrounded, false), (moved.X != 0, moved.Y != 0, moved.Z != 0));
    }

    [Fact]
    public void Shadows_follow_the_stored_quality_when_somebody_asks()
    {
        var stored = new Dictionary<string, int> { ["_ENABLE_DECAL_SHADOWS"] = 1, ["_ENABLE_CLOTH"] = 2 };
        // The function reads the dictionary at each call, so later changes to it are what a
        // changed stored setting would be. A missing key gives the default of the caller.
        _world.SetSingleton(new QualityPreferences((key, otherwise) => stored.GetValueOrDefault(key, otherwise)));
        var template = _world.Create(LocalTransform.Identity);
        _world.Add<RenderDecal>(template);
        _world.Add<LocalToWorld>(template);
        // The template has a RenderDecal too, but Shadows counts 1 and later 0, so the query must
        // pass over entities marked as Template.
        _world.Add<Template>(template);
        _world.SetSingleton(new DecalShadowHolder { TemplateEntity = template });
        _world.Add<CharacterTag>(_hero);
        _world.Add<HasDecalShadowComponent>(_hero);
        _world.SetEnabled<HasDecalShadowComponent>(_hero, false);
        _world.Add(_hero, new LocalToWorld(Matrix4x4.CreateTranslation(3, 0, 4)));
        _world.AddSystems([typeof(InitPresetSystem), typeof(CharacterDecalShadowSystem)]);
        // No frame has run yet, so InitPresetSystem has to fill the singleton as soon as it is
        // added. The stored value 2 turns cloth off here.
        Assert.Equal(new ClothPresetSettings(false, 30, 1), _world.Singleton<PresetSingleton>().ClothSettings);
        Assert.Equal(1, Shadows());
        // Nothing moves them before they are drawn for the first time.
        foreach (var shadow in _world.Query<RenderDecal, LocalToWorld>())
            Assert.Equal(new Vector3(3, 0, 4), shadow.Get<LocalToWorld>().Position);

        // Emptying the store changes nothing by itself; the settings are read again only on a
        // request.
        stored.Clear();
        Assert.Equal(1, Shadows());
        // Two requests at once must both be used up, or the one left over would cause another
        // reading later. With the store empty, the default is no shadows.
        _world.Create(new UpdatePresetRequest());
        _world.Create(new UpdatePresetRequest());
        Assert.Equal((0, 0), (Shadows(), _world.Query<UpdatePresetRequest>().Count));

        stored["_ENABLE_DECAL_SHADOWS"] = 1;
        _world.Create(new UpdatePresetRequest());
        Assert.Equal(1, Shadows());
        // The shadow is an entity of its own, so it has to be removed when its hero goes.
        _world.Destroy(_hero);
        Assert.Equal(0, Shadows());

        int Shadows()
        {
            // Leaves a few frames for a request to be handled and for shadows to be made or
            // removed before they are counted.
            Run(3);
            return _world.Query<RenderDecal>().Count;
        }
    }

    [Fact]
    public void Cloth_hangs_on_the_living_as_long_as_the_player_wants_it()
    {
        var table = new SkinClothTable(ContentFolder.Find(), Skins);
        // Takes the first body for which the table has cloth, so the test does not depend on the
        // name of a certain skin.
        var dressed = Skins.Bodies.Select(body => Skins.Find(body.Name)).First(HasCloth);
        var stage = new SceneStage(new RenderScene()) { Strict = true };
        _world.SetSingleton(new SceneStageLink(stage));
        _world.SetSingleton(new SkinTableProvider(table));
        _world.SetSingleton(new PresetSingleton { ClothSettings = new ClothPresetSettings(true, 30, 1) });
        _world.Add(_hero, new Health { Hp = 1 });
        _world.Add<ColorFillComponent>(_hero);
        _world.Get<Skin>(_hero) = dressed;
        _world.AddSystem<ClothUpdateSystem>();
        Run(4);
        var piece = stage.Find<ClothPiece>()!;
        Assert.True(piece.IsRunning);
        // Death only stops the cloth. The same piece runs again below when the hero is back to
        // life, so it must not be destroyed here.
        _world.Get<Health>(_hero).Hp = 0;
        Run(1);
        Assert.False(piece.IsRunning);
        _world.Get<Health>(_hero).Hp = 1;
        Run(1);
        Assert.True(piece.IsRunning);
        // The default value has cloth disabled. Unlike death, this destroys the piece and takes
        // SkinProviderComponent off the hero, so nothing is left to resume.
        _world.Singleton<PresetSingleton>().ClothSettings = default;
        Run(1);
        Assert.Equal((true, false), (piece.IsDestroyed, _world.Has<SkinProviderComponent>(_hero)));

        List<string> costs = [];
        // Log.Written is shared by the process, so the handler is attached just for this call and
        // taken off after it.
        Log.Written += Keep;
        table.CalculateConnections();
        Log.Written -= Keep;
        // The costs are known only from the log. The expected total of 6 agrees with 2 colliders
        // times 3 bones for the 1 item.
        Assert.Contains(
            $"Skin: {Skins.Find("dill").Id}, Grade: 0, Colliders: 2, Items: 1, Bones: 3 Total Connections: 6",
            costs
        );

        void Keep(LogLine line)
        {
            if (line.Message.StartsWith("Skin: "))
                costs.Add(line.Message);
        }

        bool HasCloth(Skin skin) => table.TryGetSkin(skin.Id, skin.Grade, out _);
    }

    /// <summary>A blow leaves an area for half a second in which heroes see each other's outlines.</summary>
    [Fact]
    public void Who_shares_an_area_with_the_own_hero_is_marked()
    {
        // The area lies around x = 1 with a size of 3. The own hero at 0 and the other at 2 are
        // each 1 away and inside; the one at 9 is 8 away and outside.
        _world.SetSingleton(new WorldContext { SimulationTickRate = 60 });
        _world.SetSingleton(new NetworkTime { ServerTick = new NetworkTick(100) });
        _world.Add<OwnedLocally>(_hero);
        _world.Add<AreaOutlineComponent>(_hero);
        var others = new[] { 2f, 9 }
            .Select(x =>
            {
                var other = _world.Create(LocalTransform.At(new Vector3(x, 0, 0)));
                _world.Add<AreaOutlineComponent>(other);
                return other;
            })
            .ToArray();
        // ToArray above matters: the Select creates entities, so going through it a second time
        // would create more of them.
        var zone = _world.Create(LocalTransform.At(Vector3.UnitX));
        _world.Add(
            zone,
            new TemporaryOutlineZone
            {
                Bound = new BoundCollider { Type = BoundColliderType.Sphere, Max = new Vector3(3) },
                Time = 0.5f,
                Color = new Color(0, 0, 1),
            }
        );
        _world.AddSystems([
            typeof(TemporaryOutlineAreaSpawner),
            typeof(CheckOutlineArea),
            typeof(TemporaryAreaDestroyer),
        ]);
        Run(1);
        // An entity that was never marked keeps the default tick with index 0, which is why the
        // far one is expected to show 0.
        uint[] marked = [.. others.Prepend(_hero).Select(one => _world.Get<AreaOutlineComponent>(one).LastTick.Index)];
        Assert.Equal([100, 100, 0], marked);
        Assert.Equal(new Color(0, 0, 1), _world.Get<AreaOutlineComponent>(others[0]).Color);
        // Half a second is 30 ticks, so the area made at tick 100 is still there at 130 and gone
        // at 131. The entity that left it has to stay in both cases.
        foreach (var (tick, areas) in ((uint, int)[])[(130, 1), (131, 0)])
        {
            _world.Singleton<NetworkTime>().ServerTick = new NetworkTick(tick);
            Run(1);
            Assert.Equal((areas, true), (_world.Query<AreaOutlineZone>().Count, _world.Exists(zone)));
        }
    }

    [Fact]
    public void Bodies_go_to_their_layer_in_turn_and_once()
    {
        Entity[] bodies = [Body(), Body(), Body()];
        // The second character has no body yet, and the second body belongs to nobody, so its
        // layer must stay 1 in the first round.
        var characters = new[] { bodies[0], Entity.Null, bodies[2] }
            .Select(body =>
            {
                var character = _world.Create(new ActualSkinData { GradeEntity = body });
                _world.Add(character, new RenderFilterSettingsLayerUpdater { Layer = 5 });
                return character;
            })
            .ToArray();
        _world.AddSystem<SetRenderFilterSettingsSystem>();
        Assert.Equal([5, 1, 1], Layers());
        _world.Get<ActualSkinData>(characters[1]).GradeEntity = bodies[1];
        // Set by hand after the first body got its layer. It must stay 2, as a character that has
        // been served is not served again, while the late second body now gets 5.
        _world.Get<RenderFilterSettings>(bodies[0]).Layer = 2;
        Assert.Equal([2, 5, 5], Layers());

        Entity Body()
        {
            var body = _world.Create(new RenderFilterSettings { Layer = 1 });
            _world.AddBuffer<LinkedEntity>(body).Add(new LinkedEntity(body));
            return body;
        }

        IEnumerable<int> Layers()
        {
            // Runs at the call, while the layers are read only when the assertion goes through the
            // result, which is after the frame.
            Run(1);
            return bodies.Select(body => _world.Get<RenderFilterSettings>(body).Layer);
        }
    }

    [Fact]
    public void Players_are_told_apart_by_their_teams()
    {
        // Two presets, but the teams below ask for 0, 1 and 2. The last has no preset, so its
        // players get no component and come out as "".
        var looks = new TeamVisualPreset[2];
        looks[1].TeamOutlineColor = new Color(1, 0, 0);
        _world.SetSingleton(new TeamVisualPresets { Blob = new TeamVisualPresetPool(looks) });
        _world.SetSingleton(new GameFlowData());
        var teams = new byte[] { 0, 1, 2 }.Select(look => _world.Create(new TeamInfo { TeamVisualPreset = look }));
        // The teams are created while this goes through them, each just before its two players.
        // Reading that sequence again would create new teams.
        Entity[] players = [.. teams.SelectMany(team => new[] { Player(team), Player(team) })];
        _world.Add<OwnedLocally>(players[0]);
        _world.AddSystem<SetTeamTheSameAsLocalSystem>();
        Run(1);
        // The first player is the own one. A rival is known by the outline colour of its team's
        // preset; "?" stands for a component with any other colour and never matches.
        Assert.Equal(
            ["own", "mate", "rival", "rival", "", ""],
            players.Select(player =>
                !_world.TryGet(player, out CompareToLocalOwnerTeamComponent told) ? ""
                : told.IsLocalOwner ? "own"
                : told.IsTheSameTeamAsLocalOwner ? "mate"
                : told.OutlineColor == looks[1].TeamOutlineColor ? "rival"
                : "?"
            )
        );

        Entity Player(Entity team)
        {
            var player = _world.Create(new TeamLink { Team = team });
            _world.Add<CharacterLink>(player);
            return player;
        }
    }

    [Fact]
    public void Another_shader_is_a_material_of_the_bodys_own_and_goes_with_it()
    {
        var picture = new RenderScene();
        _world.Create(new RenderSceneLink(picture));
        _world.AddSystems([
            typeof(UpdateMetaShaderSystem),
            typeof(CleanupCharacterRuntimeMaterial),
            typeof(PresentMeshesSystem),
        ]);
        var skins = _world.Singleton<CharacterSkinReferenceMapBlob>().Blob;
        var id = _world.Get<Skin>(_hero).Id;
        // Gives the skin one shader, starting at index 1 of the list below. Choice 1 therefore
        // means Unlit; Toy at index 0 is there to be picked wrongly if the offset is ignored.
        skins[id] = skins[id] with { MetaShaderOffset = 1, MetaShaderCount = 1 };
        _world.SingletonBuffer<MetaShader>().CopyFrom([new MetaShader(Shaders.Toy), new MetaShader(Shaders.Unlit)]);

        _world.Get<Skin>(_hero).MetaShader = 1;
        Run(4);
        var mesh = _world.Get<RenderMesh>(Actual.GradeEntity);
        // The scene holds a material with the chosen shader for this body, while the mesh's own
        // material keeps Hero. Were that one changed, others that use it would change too.
        Assert.Equal(Shaders.Unlit, picture.Materials.Get(mesh.MaterialId)!.Shader);
        Assert.Equal(Shaders.Hero, mesh.Material!.Shader);

        // Choice 0 means no other shader, so the id goes back to 0 and the mesh's own material
        // counts again.
        _world.Get<Skin>(_hero).MetaShader = 0;
        Run(1);
        Assert.Equal(0, _world.Get<RenderMesh>(Actual.GradeEntity).MaterialId);

        // The new skin brings a new body. With the old one gone, no material made for it may be
        // left in the scene.
        _world.Get<Skin>(_hero) = Skins.Find("tik/1");
        Run(4);
        Assert.Equal(0, picture.Materials.Count);
    }

    [Fact]
    public void Each_emoji_picked_is_shown_once_however_often_its_tick_is_simulated()
    {
        var heads = new List<int>();
        var stage = new SceneStage(new RenderScene());
        stage.Create("Receivers").Add<EmojiEventReceiver>().Show.Subscribe(emoji => heads.Add(emoji.EmojiId));
        _world.SetSingleton(new SceneStageLink(stage));
        _world.AddSystems([typeof(PlayCharacterEmojiSystem), typeof(EmojiRequestHandlerSystem)]);
        var player = _world.Create();
        // The slots are positions in this buffer: slot 0 is emoji 70 and slot 1 is emoji 71.
        _world.AddBuffer<WheelSlot>(player).CopyFrom([new WheelSlot { Id = 70 }, new WheelSlot { Id = 71 }]);
        _world.Add(_hero, new PlayerLink { PlayerEntity = player });
        _world.Add(_hero, new Identity { ID = 3 });
        _world.Add(_hero, new EmojiRequestComponent());
        _world.Add<Simulate>(_hero);
        // The commands for 12 and 13 only arrive when the world is at 14 already. A replay goes back to 11.
        foreach (
            var (now, tick, slot) in ((uint, uint, sbyte)[])
                [(9, 9, -1), (10, 10, 1), (11, 11, 1), (14, 12, 0), (14, 13, 0), (11, 11, 1), (15, 15, 7)]
        )
        {
            _world.SetSingleton(new NetworkTime { ServerTick = new NetworkTick(now) });
            _world.AddBuffer<Input>(_hero).Put(new Input { Tick = new NetworkTick(tick), EmojiSlot = slot });
            Run(1);
        }
        Assert.Equal([71, 70], heads);
    }
}
