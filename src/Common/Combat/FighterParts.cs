namespace Pexa.Common.Combat;

/// <summary>Adds what a character needs, besides its body, to attack and to be hit.</summary>
public static class FighterParts
{
    /// <summary>Hit boxes collide with attacks and hazards, but not with scenery, bodies or each other.</summary>
    static readonly CollisionFilter HitBoxes = new(
        EngineConstants.Physics.HitBox,
        ~(
            EngineConstants.Physics.Default
            | EngineConstants.Physics.Floor
            | EngineConstants.Physics.CharacterController
            | EngineConstants.Physics.HitBox
        )
    );

    /// <summary>Parts of the body, with the heights of their lower and upper ends as shares of the whole
    /// height.</summary>
    static readonly (HitBoxType Part, float From, float To)[] Body =
    [
        (HitBoxType.Body, 0.34f, 0.76f),
        (HitBoxType.Head, 0.66f, 1),
        (HitBoxType.Legs, 0, 0.46f),
    ];

    public static void AddTo(
        World world,
        Entity character,
        in CapsuleGeometry capsule,
        CollisionFilter filter,
        AttackColliderContainer? hitShapes
    )
    {
        var parts = new CompoundChild[Body.Length + 1];
        var pairs = new ColliderKeyEntityPair[Body.Length];
        parts[0] = new CompoundChild(Collider.Capsule(capsule, filter), RigidTransform.Identity, character);
        for (var i = 0; i < Body.Length; i++)
        {
            var low = Body[i].From * capsule.Height;
            var high = Body[i].To * capsule.Height;
            var radius = MathF.Min(capsule.Radius, (high - low) / 2);
            var box = world.Create(new HitBox { Type = Body[i].Part });
            var shape = new CapsuleGeometry(new Vector3(0, low + radius, 0), new Vector3(0, high - radius, 0), radius);
            parts[i + 1] = new CompoundChild(
                Collider.Capsule(shape, HitBoxes, new PhysicsMaterial(CollisionResponse.RaiseTriggerEvents)),
                RigidTransform.Identity,
                box
            );
            pairs[i] = new ColliderKeyEntityPair(ColliderKey.Child(i + 1), box);
        }
        world.Add(character, new PhysicsCollider(Collider.Compound(parts)));
        world.Add(character, new PhysicsVelocity());
        world.AddBuffer<ColliderKeyEntityPair>(character).CopyFrom(pairs);
        var linked = world.AddBuffer<LinkedEntity>(character);
        if (linked.IsEmpty)
            linked.Add(new LinkedEntity(character));
        foreach (var pair in pairs)
            linked.Add(new LinkedEntity(pair.Entity));

        world.Add(
            character,
            new FrameDataComponent
            {
                AttackColliders = hitShapes,
                AttackColliderMask = EngineConstants.Physics.AttackCollider,
                HitBoxMask = EngineConstants.Physics.HitBox,
            }
        );
        world.Add(
            character,
            new CombatTarget { FocusOffset = new Vector3(0, capsule.Height * 0.25f, 0), PriorityCoefficient = 1 }
        );

        // The player who hit a character last gets the credit for what happens to that character.
        world.Add(character, new HitmarkSourceBaked { AutoSendHitmark = 1 });
        world.Add(character, new HitmarkHolderBaked());
    }

    /// <summary>Restores the filters of the hit boxes, which are all parts but the first, after the body's filter was
    /// set on the whole collider.</summary>
    public static void RestoreHitBoxes(Collider body)
    {
        for (var i = 1; i < body.Children.Length; i++)
            body.SetFilter(ColliderKey.Child(i), HitBoxes);
    }
}
