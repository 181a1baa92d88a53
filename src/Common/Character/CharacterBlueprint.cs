using Engine.Character;
using Pexa.Utils.Animator;

namespace Pexa.Common.Character;

/// <summary>The settings from which a character is made; they are read from a file of content/characters.</summary>
public sealed class CharacterBlueprint
{
    /// <summary>Initial capacity of the lists of contacts, enough for a tick in a corner, so that they need not grow in
    /// play.</summary>
    const int HitsInACorner = 32;

    /// <summary>The character's components that are in neither <see cref="CharacterAspect.Types"/> nor
    /// <see cref="CheckerAspect.Types"/>.</summary>
    static readonly ComponentType[] Others =
    [
        TypeOf<CharacterTag>.Instance,
        TypeOf<Simulate>.Instance,
        TypeOf<IsDead>.Instance,
        TypeOf<Input.Input>.Instance,
        TypeOf<CharacterControlSettings>.Instance,
        TypeOf<CharacterBodyRotationComponent>.Instance,
        TypeOf<ColorFillComponent>.Instance,
        TypeOf<CharacterShakeComponent>.Instance,
        TypeOf<CharacterCameraShakeComponent>.Instance,
        TypeOf<CollisionHitData.CollisionHitData>.Instance,
        TypeOf<HitmarkHolder>.Instance,
        TypeOf<HitmarkHolderBaked>.Instance,
        TypeOf<HitmarkSource>.Instance,
        TypeOf<HitmarkSourceBaked>.Instance,
        TypeOf<LocoViewSlotState>.Instance,
        TypeOf<ContinuesLocoConditionData>.Instance,
        TypeOf<PlayerLink>.Instance,
        TypeOf<SetAnimationParameter>.Instance,
        TypeOf<SetPickupAnimationParameter>.Instance,
        TypeOf<DelayedAnimatorParam>.Instance,
        TypeOf<DelayedPickupAnimatorParam>.Instance,
        TypeOf<OverrideAnimationState>.Instance,
        TypeOf<FrameDataAffectedTargetData>.Instance,
        TypeOf<CharacterViewItemsVisuals>.Instance,
        TypeOf<ItemDropView>.Instance,
        TypeOf<CharacterItemViewData>.Instance,
        TypeOf<ActualSkinData>.Instance,
        TypeOf<GradeLink>.Instance,
        TypeOf<WithCleanUpBuffer>.Instance,
        TypeOf<RenderFilterSettingsLayerUpdater>.Instance,
        TypeOf<EmojiRequestComponent>.Instance,
        TypeOf<HasDecalShadowComponent>.Instance,
        TypeOf<HasKillEffect>.Instance,
        TypeOf<RangedWeaponShotTriggerData>.Instance,
        TypeOf<RangedWeaponRequireToShootTag>.Instance,
        TypeOf<InputData>.Instance,
        TypeOf<DeathInfoOverride>.Instance,
        TypeOf<AnimatorControllerLayerProxy>.Instance,
        TypeOf<AnimatorControllerParameterProxy>.Instance,
        TypeOf<PickupAnimatorControllerLayerProxy>.Instance,
        TypeOf<PickupAnimatorControllerParameterProxy>.Instance,
    ];

    /// <summary>Name of the character's state machine in content/machines.</summary>
    public string Machine = "character";
    public float Height = 1.8f;
    public float Radius = 0.35f;
    public float Hp = 1;

    /// <summary>Steepest slope, in degrees, that the character can stand on.</summary>
    public float SteepestGround = 50;

    /// <summary>Degrees; running into a steeper surface counts as hitting a wall.</summary>
    public float WallAngle = 60;
    public float GroundSnapping = 0.3f;

    /// <summary>Steps up to this height don't slow the character down.</summary>
    public float StepHeight = 0.35f;
    public PhysicsCategoryTags CollidesWith = new(EngineConstants.Physics.Default | EngineConstants.Physics.Floor);
    public InputBufferDurationsBlob InputBuffer = new();

    /// <summary>Share of its height that the character keeps in a low state, such as a slide.</summary>
    public float DuckedShare = 1;

    /// <summary>While a command is late, the last command is repeated. Its stick is multiplied by this factor times the
    /// command's age in ticks, but at most by 1.</summary>
    public float InputDecay = 1;

    /// <summary>Equipment and effects of the view slots, by the name that the slot has in the machine.</summary>
    public Dictionary<string, CharacterSlot> Slots = [];

    public static CharacterBlueprint Read(ContentFolder content, EnumNamesBlob names, string name = "hero") =>
        new AuthoredJson(GameConverters.For(names)).Read<CharacterBlueprint>(content, $"characters/{name}.json");

    /// <summary>Adds everything that makes an entity a character, which stands still at first.</summary>
    public void AddTo(
        World world,
        Entity entity,
        in LocalTransform transform,
        LocoStateMachine.LocoStateMachine machine
    )
    {
        foreach (var type in CharacterAspect.Types.Concat(CheckerAspect.Types).Concat(Others))
        {
            world.AddType(entity, type);
            if (type.Type.IsAssignableTo(typeof(IComponent)))
                world.SetBoxed(entity, Activator.CreateInstance(type.Type)!);
        }

        var capsule = CapsuleGeometry.Standing(Height, Radius);
        var filter = new CollisionFilter(EngineConstants.Physics.CharacterController, CollidesWith.Value);
        world.SetEnabled<HasDecalShadowComponent>(entity, false);
        world.Set(entity, transform);
        world.Set(entity, new PhysicsCollider(Collider.Capsule(capsule, filter)));
        world.Set(
            entity,
            new ColliderInfo
            {
                Collider = capsule,
                CharacterCollisionFilter = filter,
                DuckedShare = DuckedShare,
            }
        );
        world.Set(entity, new Health { Hp = Hp });
        world.Set(entity, new GeneralInputComponent { InputBufferDurations = InputBuffer });
        world.Set(entity, new InputData(InputDecay));

        ref var body = ref world.Get<CharacterBodyProperties>(entity);
        body.MaxGroundedSlopeDotProduct = (float)Math.Cos(SteepestGround * MathF.PI / 180);
        body.GroundSnappingDistance = GroundSnapping;
        ref var steps = ref world.Get<CharacterControlSettings>(entity).StepAndSlope;
        steps.MaxDownwardSlopeChangeAngle = WallAngle;
        steps.StepHandling = StepHeight > 0;
        steps.MaxStepHeight = StepHeight;
        // On stairs, a wider probe would reach beyond the next step.
        steps.CharacterWidthForStepGroundingCheck = Radius;

        world.Buffer<CharacterHit>(entity).Reserve(HitsInACorner);
        world.Buffer<StatefulCharacterHit>(entity).Reserve(HitsInACorner);
        world.Buffer<VelocityProjectionHit>(entity).Reserve(HitsInACorner);

        world.Set(entity, new LocoStateMachineComponent(machine));
        world.Buffer<TimerSlot>(entity).Initialize(machine);
        world.Buffer<VarSlot>(entity).Initialize(machine);
        CharacterSlot.AddAll(world, entity, machine, Slots);
    }
}
