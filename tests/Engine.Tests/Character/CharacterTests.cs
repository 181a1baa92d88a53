/*
 * Checks the kinematic character by moving it through small courses and comparing where it ends up
 * with numbers worked out from the shapes. A Course owns a world with one capsule character, and
 * its With methods add obstacles, loose bodies and moving platforms before the first tick. Run
 * then plays one tick: it places the platforms, updates physics, takes the character through its
 * steps in a fixed order and works off the deferred impulses. The tests hand Run a wished velocity
 * per tick and read the position, body and hits between ticks. The tick number drives the world
 * time and the platforms' poses, so a course can be set back and played again.
 */
using System.Numerics;
using Engine.Character;
using Engine.Entities;
using Engine.Physics;
using Engine.Transforms;

namespace Engine.Tests;

/// <summary>A character on a small course, moved tick by tick as a game does it.</summary>
sealed class Course
{
    /// <summary>
    /// Velocities are per second: a wish of 6 moves the character 0.1 in a tick, and gravity takes
    /// 0.5 off the upward speed in each tick of a fall.
    /// </summary>
    const float Step = 1 / 60f,
        Gravity = 30;

    readonly World world = new("Course");
    readonly PhysicsWorldSystem physics;
    readonly DeferredImpulseSystem impulses;
    readonly CharacterUpdateContext context;
    /// <summary>
    /// A path gives the pose for a tick number. It must depend on that number alone, because Run
    /// asks for the tick before as well and Remember sets the number back.
    /// </summary>
    readonly List<(Entity entity, Func<int, RigidTransform> path)> platforms = [];
    public readonly Entity Hero;
    /// <summary>
    /// Run reads this anew in each tick, so a test may still change it after the course is built.
    /// </summary>
    public StepAndSlopeSettings Settings = new();
    int tick;

    public Course(Vector3 start)
    {
        physics = world.AddSystem<PhysicsWorldSystem>();
        impulses = world.AddSystem<DeferredImpulseSystem>();
        context = new CharacterUpdateContext(world);
        Hero = world.Create();
        KinematicCharacter.AddTo(
            world,
            Hero,
            LocalTransform.At(start),
            Collider.Capsule(CapsuleGeometry.Standing(1.8f, 0.35f))
        );
    }

    /// <summary>
    /// The position is at the feet: standing on a floor whose top is at 0 gives a Y of about 0.
    /// </summary>
    public Vector3 Position => world.Get<LocalTransform>(Hero).Position;
    public Vector3 Forward => world.Get<LocalTransform>(Hero).Forward;
    public ref KinematicCharacterBody Body => ref world.Get<KinematicCharacterBody>(Hero);
    public DynamicBuffer<CharacterHit> Hits => world.Buffer<CharacterHit>(Hero);
    public int Tick => tick;

    /// <summary>
    /// Adds a collider without velocity or mass, as fixed scenery, and returns the course so that
    /// calls can be chained.
    /// </summary>
    public Course With(Collider collider, Vector3 at = default, Quaternion? turned = null)
    {
        world.Add(world.Create(new LocalTransform(at, turned ?? Quaternion.Identity)), new PhysicsCollider(collider));
        return this;
    }

    /// <summary>
    /// The size is the full extent around the middle, so a height of 1 at Y -0.5 has its top at 0.
    /// The angle is negated so that a positive pitch makes the top rise towards +Z.
    /// </summary>
    public Course WithBox(Vector3 size, Vector3 at, float pitch = 0) =>
        With(
            Collider.Box(new BoxGeometry(Vector3.Zero, size)),
            at,
            Quaternion.CreateFromAxisAngle(Vector3.UnitX, -pitch * MathF.PI / 180)
        );

    /// <summary>
    /// The function handed out reads the transform when it is called, so it follows the body from
    /// tick to tick.
    /// </summary>
    public Course WithLoose(Collider collider, Vector3 at, float mass, out Func<Vector3> where)
    {
        var entity = world.Create(LocalTransform.At(at));
        world.Add(entity, new PhysicsCollider(collider));
        world.Add(entity, new PhysicsVelocity());
        world.Add(entity, new PhysicsMass(mass));
        where = () => world.Get<LocalTransform>(entity).Position;
        return this;
    }

    /// <summary>
    /// The platform starts at its pose for tick 0, which the first Run then uses as the pose
    /// before.
    /// </summary>
    public Course WithPlatform(Collider collider, Func<int, RigidTransform> path)
    {
        var entity = world.Create(new LocalTransform(path(0).pos, path(0).rot));
        world.Add(entity, new PhysicsCollider(collider));
        world.Add(entity, new TrackedTransform(path(0)));
        platforms.Add((entity, path));
        return this;
    }

    /// <summary>Runs one tick. On the ground the character walks as wished, in the air it keeps its speed and
    /// falls.</summary>
    public void Run(Vector3 wish, bool jump = false, bool flies = false)
    {
        // Counted up first, so that the whole tick works with its own number: path(tick) is where
        // a platform arrives and path(tick - 1) where it came from.
        tick++;
        world.Time = new WorldTime(tick * Step, Step);
        foreach (var (entity, path) in platforms)
        {
            var now = path(tick);
            world.Get<LocalTransform>(entity).Position = now.pos;
            world.Get<LocalTransform>(entity).Rotation = now.rot;
            // Holds both the pose before and the pose now, since the motion within the tick is the
            // difference between the two. With the new pose alone a platform would seem to stand
            // still.
            world.Get<TrackedTransform>(entity) = new TrackedTransform(path(tick - 1))
            {
                CurrentFixedRateTransform = now,
            };
        }
        // Comes after the platforms are placed and before the character moves, so that the
        // character meets them where they are in this tick.
        physics.UpdateNow();
        context.Refresh();
        foreach (var row in world.Query<KinematicCharacterBody>())
        {
            var hero = new KinematicCharacter(row);
            var callbacks = new DefaultCharacterCallbacks(Settings);
            hero.Initialize(context, callbacks, Step);
            hero.MoveWithParent(context, callbacks, hero.Body.WasGroundedBeforeCharacterUpdate);
            hero.UpdateGrounding(context, callbacks);
            // The turn of the platform is applied to the character here, by the caller. Without
            // this line a rider would keep facing the same way in the world.
            hero.Transform.Rotation *= hero.Body.RotationFromParent;
            if (flies)
                hero.Body.RelativeVelocity = wish;
            else if (jump)
            {
                // The wish replaces the whole velocity, so its Y is the speed of the jump. Whether
                // there is ground isn't asked; the tests choose the tick.
                hero.Body.RelativeVelocity = wish;
                // Takes the character off the ground before it moves in this same tick, so that
                // the upward speed isn't handled as walking.
                hero.Body.Unground();
            }
            else if (hero.Body.IsGrounded)
                hero.Body.RelativeVelocity = wish;
            else
                hero.Body.RelativeVelocity -= new Vector3(0, Gravity * Step, 0);
            hero.PushGround(context, new Vector3(0, -Gravity, 0));
            hero.MoveAndDecollide(context, callbacks);
            hero.DetectMovingPlatform(context);
            hero.UpdateParentMomentum(context);
        }
        // Runs after the loop over the characters, so that impulses put off during their moves are
        // worked off in the same tick.
        impulses.UpdateNow();
    }

    public void Run(int ticks, Vector3 wish)
    {
        for (var i = 0; i < ticks; i++)
            Run(wish);
    }

    /// <summary>Stores the state of the character that a match sends. The result puts the character back into
    /// it.</summary>
    public Action Remember()
    {
        // The copies are taken now and written back when the result is called. Platforms need no
        // copy, as Run places them from the tick number. Loose bodies are not put back, so a
        // course to be replayed should have none.
        var then = tick;
        var transform = world.Get<LocalTransform>(Hero);
        var body = Body;
        return () =>
        {
            tick = then;
            world.Get<LocalTransform>(Hero) = transform;
            // By reference, so that the assignments reach the component in the world. Just these
            // five fields go back; the others keep what the later ticks left in them.
            ref var now = ref Body;
            now.IsGrounded = body.IsGrounded;
            now.RelativeVelocity = body.RelativeVelocity;
            now.ParentEntity = body.ParentEntity;
            now.ParentLocalAnchorPoint = body.ParentLocalAnchorPoint;
            now.ParentVelocity = body.ParentVelocity;
        };
    }
}

public class CharacterTests
{
    static readonly Vector3 Ahead = new(0, 0, 6);

    /// <summary>
    /// The top of the floor is at Y 0 either way, as one box or as the same box made of triangles,
    /// so a test can use the same numbers for both.
    /// </summary>
    static Course OnFloor(bool triangles, Vector3 start)
    {
        var course = new Course(start);
        if (!triangles)
            return course.WithBox(new Vector3(100, 1, 100), new Vector3(0, -0.5f, 0));
        return course.With(PhysicsTests.BoxOfTriangles(new Vector3(100, 1, 100), new Vector3(0, -0.5f, 0)));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Walks_smoothly_on_flat_ground_and_over_seams(bool triangles)
    {
        var course = OnFloor(triangles, new Vector3(3, 0.5f, -20));
        // Thirty boxes, one deep each, lie flush with the floor at Z -10 to 19. The walk from -20
        // to 10 along X 3 crosses their seams, where a false hit on an edge would lift, stop or
        // turn the character.
        for (var i = 0; i < 30; i++)
            course.WithBox(new Vector3(4, 1, 1), new Vector3(3, -0.5f, -10 + i));
        course.Run(60, Vector3.Zero);
        Assert.True(course.Body.IsGrounded);
        var start = course.Position;
        for (var i = 0; i < 300; i++)
        {
            course.Run(Ahead);
            Assert.True(course.Body.IsGrounded);
            Assert.InRange(course.Position.Y - start.Y, -2e-3f, 2e-3f);
        }
        // 300 ticks of 0.1 make 30.
        Assert.InRange(course.Position.Z - start.Z, 29.9f, 30.1f);
        Assert.InRange(course.Position.X, 2.999f, 3.001f);
    }

    [Theory, InlineData(3), InlineData(12), InlineData(40)]
    public void Keeps_to_a_slope_of_30_degrees_up_and_down(float speed)
    {
        // The ramp comes out of the floor near Z -1.7, so a leg of 15 from Z -10 ends well above
        // the 2.5 asked for below.
        var course = OnFloor(false, new Vector3(0, 0.1f, -10))
            .WithBox(new Vector3(10, 10, 40), new Vector3(0, 5, 17), 30);
        course.Run(10, Vector3.Zero);
        var highest = 0f;
        // One leg up and one back down. 15 * 60 / speed ticks cover about 15 at each speed: 300
        // ticks at 3, 75 at 12 and 23 at 40. On the way down a fast character would fly off if
        // nothing held it to the slope.
        for (var leg = 0; leg < 2; leg++)
        for (var i = 0; i < 15 * 60 / speed; i++)
        {
            course.Run(new Vector3(0, 0, leg == 0 ? speed : -speed));
            Assert.True(course.Body.IsGrounded, $"tick {course.Tick} at {course.Position}");
            highest = MathF.Max(highest, course.Position.Y);
        }
        Assert.True(highest > 2.5f, $"{highest}");
        Assert.InRange(course.Position.Y, 0, 0.05f);
        var before = course.Position;
        course.Run(60, Vector3.Zero);
        Assert.True(Vector3.Distance(before, course.Position) < 1e-3f);
    }

    [Fact]
    public void Stands_still_on_30_degrees_and_slides_off_60()
    {
        foreach (var (pitch, stands) in new[] { (30, true), (60, false) })
        {
            var course = OnFloor(false, new Vector3(0, 12, 0)).WithBox(new Vector3(10, 10, 60), Vector3.Zero, pitch);
            course.Run(120, Vector3.Zero);
            // Above Z 0 the surface is at 5 / cos(pitch): 5.8 for 30 degrees and 10 for 60. A
            // character that holds stays above 4, and one that slides ends on the floor at 0.
            Assert.Equal(stands, course.Position.Y > 4);
            var before = course.Position;
            course.Run(60, Vector3.Zero);
            if (stands)
                Assert.True(Vector3.Distance(before, course.Position) < 1e-3f);
            // The Y of the normal is the cosine of the slope, 0.866 for 30 degrees.
            if (stands)
                Assert.Equal(0.866f, course.Body.GroundHit.Normal.Y, 2);
        }
    }

    [Fact]
    public void Climbs_a_step_only_when_set_to()
    {
        // The middle case is a step too high for the default limit, the last a low one with step
        // handling switched off.
        foreach (
            var (handling, height, climbs) in new[] { (true, 0.4f, true), (true, 0.7f, false), (false, 0.4f, false) }
        )
        {
            var course = OnFloor(true, new Vector3(0, 0.1f, -4))
                .WithBox(new Vector3(10, height, 10), new Vector3(0, height / 2, 5));
            course.Settings.StepHandling = handling;
            course.Run(120, Ahead);
            Assert.Equal(climbs, course.Position.Y > height - 0.01f);
            Assert.True(course.Body.IsGrounded);
            // 120 ticks would reach Z 8 from -4 without a step, so 6 leaves room for only a short
            // delay at the edge.
            if (climbs)
                Assert.True(course.Position.Z > 6, $"{course.Position}");
        }
    }

    /// <summary>A turning platform can push the edge of a low step into a character who stands beside it.</summary>
    [Fact]
    public void Is_pushed_out_of_a_step_and_never_shot_up()
    {
        // The step begins at Z 0 and the capsule, with a radius of 0.35, stands at -0.345, so they
        // overlap by 0.005 from the start. The fine sweep of heights moves the edge along the
        // round bottom of the capsule, where the way out changes direction.
        for (var height = 0.2f; height < 0.5f; height += 0.001f)
        {
            var course = OnFloor(false, new Vector3(0, 0.01f, -0.345f))
                .WithBox(new Vector3(10, height, 10), new Vector3(0, height / 2, 5));
            course.Settings.StepHandling = true;
            course.Run(3, Vector3.Zero);
            Assert.InRange(course.Position.Y, 0, height + 0.05f);
        }
    }

    [Theory, InlineData(90), InlineData(50), InlineData(140)]
    public void Slides_along_walls_and_rests_in_a_corner(float angle)
    {
        var course = OnFloor(true, new Vector3(-6, 0.1f, -5));
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * MathF.PI / 180);
        course.WithBox(new Vector3(60, 6, 1), new Vector3(0, 3, 0.5f));
        course.With(Collider.Box(new BoxGeometry(Vector3.Zero, new Vector3(60, 6, 1))), new Vector3(4, 3, 0), turn);
        course.Run(30, Ahead);
        course.Run(600, new Vector3(6, 0, 6));
        var before = course.Position;
        for (var i = 0; i < 60; i++)
        {
            course.Run(new Vector3(6, 0, 6));
            Assert.True(Vector3.Distance(before, course.Position) < 1e-3f, $"{before} {course.Position}");
        }
        // The first wall's face is at Z 0, so the radius keeps the middle of the character at
        // -0.35 or below.
        Assert.InRange(course.Position.Z, -3, -0.35f);
        // A wall's normal is nearly level while the floor's points up, so this finds a wall among
        // the hits.
        Assert.Contains(course.Hits.Span.ToArray(), hit => MathF.Abs(hit.Normal.Y) < 0.1f);
        course.Run(60, new Vector3(-6, 0, 0));
        Assert.True(course.Position.X < before.X - 3, "stuck");
    }

    /// <summary>The lift moves as fast as anything in a match, up and down, with the character on it or above
    /// it.</summary>
    [Theory, InlineData(2), InlineData(15), InlineData(60)]
    public void A_lift_carries_and_never_passes_through(float speed)
    {
        foreach (var triangles in new[] { false, true })
        {
            var size = new Vector3(4, 0.3f, 4);
            var collider = triangles
                ? PhysicsTests.BoxOfTriangles(size)
                : Collider.Box(new BoxGeometry(Vector3.Zero, size));
            // Goes up and down between 0 and 20 at an even speed. At 60 it moves 1 per tick: 0 at
            // tick 0, 20 at tick 20, 10 at tick 30 and 0 again at tick 40. That is more than three
            // times the lift's thickness in a tick, so a test for overlap at the end of the tick
            // alone would miss the character.
            float Height(int tick) => MathF.Abs((tick * speed / 60 + 20) % 40 - 20);
            var course = new Course(new Vector3(0.5f, 3, 0)).WithPlatform(
                collider,
                tick => new RigidTransform(Quaternion.Identity, new Vector3(0, Height(tick), 0))
            );
            for (var i = 0; i < 900; i++)
            {
                // Jumps at ticks 150, 350, 550 and 750 of the loop, so the lift also meets a
                // character in the air.
                course.Run(i % 200 == 150 ? new Vector3(0, 8, 0) : Vector3.Zero, i % 200 == 150);
                // The top of the lift is 0.15 above its middle; 0.01 is allowed for.
                Assert.True(
                    course.Position.Y > Height(course.Tick) + 0.14f,
                    $"tick {i}: {course.Position.Y} lift {Height(course.Tick)}"
                );
            }
            course.Run(150, Vector3.Zero);
            // Half the thickness, 0.15, plus the gap of about 0.01 that the character keeps to
            // what it stands on.
            Assert.Equal(0.16f, course.Position.Y - Height(course.Tick), 2);
        }
    }

    [Fact]
    public void A_turning_platform_turns_its_rider()
    {
        RigidTransform At(int tick) =>
            new(Quaternion.CreateFromAxisAngle(Vector3.UnitY, tick * 0.03f), new Vector3(tick * 0.05f, 0, 0));
        var course = new Course(new Vector3(3, 0.3f, 0)).WithPlatform(
            Collider.Cylinder(new CylinderGeometry(Vector3.Zero, 0.4f, 5)),
            At
        );
        course.Run(20, Vector3.Zero);
        // Place and facing are compared as seen from the platform, where a rider who is carried
        // along properly doesn't move at all. The 600 ticks make 18 radians, almost three turns.
        var position = At(course.Tick).ApplyInverse(course.Position);
        var facing = Vector3.Transform(course.Forward, Quaternion.Inverse(At(course.Tick).rot));
        course.Run(600, Vector3.Zero);
        Assert.True(Vector3.Distance(position, At(course.Tick).ApplyInverse(course.Position)) < 0.02f);
        Assert.True(
            Vector3.Dot(facing, Vector3.Transform(course.Forward, Quaternion.Inverse(At(course.Tick).rot))) > 0.999f
        );

        // A jump takes the speed of the platform along.
        course.Run(new Vector3(0, 8, 0), jump: true);
        Assert.True(course.Body.ParentEntity.IsNull);
        // The wish has no level speed, so all of it comes from the platform: 3 from its drift and
        // about 5.4 from turning at 1.8 radians per second at a distance of 3. Even where the two
        // work against each other, more than 2 is left.
        Assert.True(new Vector2(course.Body.RelativeVelocity.X, course.Body.RelativeVelocity.Z).Length() > 2);
    }

    [Theory, InlineData(-70, -7), InlineData(-90, -5.5f)]
    public void Stands_between_steep_surfaces_and_jumps_out(float other, float away)
    {
        // The surfaces form a narrowing gap. Each is steeper than the 60 degrees that a character
        // slides off, so only both together can hold it as ground.
        var course = new Course(new Vector3(0, 8, 0.2f))
            .WithBox(new Vector3(20, 10, 20), new Vector3(0, 0, 7), 70)
            .WithBox(new Vector3(20, 10, 20), new Vector3(0, 0, away), other);
        course.Run(200, Vector3.Zero);
        Assert.True(course.Body.IsGrounded);
        var before = course.Position;
        course.Run(60, Ahead);
        Assert.True(Vector3.Distance(before, course.Position) < 0.01f);
        course.Run(new Vector3(0, 10, 0), jump: true);
        course.Run(10, Vector3.Zero);
        // With 0.5 less speed in each tick, a free jump at 10 gains nearly 1.4 in these eleven
        // ticks. Hanging on to one of the surfaces would cost much of that.
        Assert.True(course.Position.Y > before.Y + 0.8f);
    }

    /// <summary>A cage of thin triangles, full of obstacles.</summary>
    static Course Cage(Random random)
    {
        var course = new Course(new Vector3(0, 1, 0)).With(
            PhysicsTests.BoxOfTriangles(new Vector3(16, 10, 16), new Vector3(0, 5, 0))
        );
        // Even numbers go to Z -6 to -3 and odd ones to 3 to 6, which keeps the middle free for
        // the start. The numbers are drawn in a fixed order, so another draw here changes every
        // later obstacle and wish of the same seed.
        for (var i = 0; i < 14; i++)
            course.With(
                (i % 4) switch
                {
                    0 => PhysicsTests.BoxOfTriangles(new Vector3(4, 0.2f, 3)),
                    1 => Collider.Cylinder(new CylinderGeometry(Vector3.Zero, 2, 1)),
                    2 => Collider.Sphere(new SphereGeometry(Vector3.Zero, 1)),
                    _ => Collider.Box(new BoxGeometry(Vector3.Zero, new Vector3(2, 1, 3))),
                },
                new Vector3(random.Next(-6, 7), random.Next(0, 4), random.Next(3, 7) * (i % 2 * 2 - 1)),
                Quaternion.CreateFromYawPitchRoll(random.NextSingle() * 6, random.NextSingle() * 6, 0)
            );
        return course;
    }

    /// <summary>
    /// Gives a direction of length 1. The height scales its upward part: 0 keeps it level.
    /// </summary>
    static Vector3 Any(Random random, float height) =>
        Vector3.Normalize(
            new Vector3(random.NextSingle() - 0.5f, (random.NextSingle() - 0.5f) * height, random.NextSingle() - 0.5f)
        );

    [Fact]
    public void Nothing_lets_the_character_through()
    {
        var random = new Random(11);
        for (var round = 0; round < 12; round++)
        {
            var course = Cage(random);
            var wish = Vector3.Zero;
            for (var i = 0; i < 1000; i++)
            {
                // A new direction every 25 ticks, at a speed of up to 60, which is 1 per tick and
                // far more than the radius of the capsule.
                if (i % 25 == 0)
                    wish = Any(random, 1) * random.Next(1, 61);
                course.Run(wish, flies: true);
                var at = course.Position;
                // The walls are at 8 and the radius is 0.35, so the middle gets to 7.65 at most;
                // under the ceiling at 10 a height of 1.8 leaves the feet at 8.2. The bounds add
                // 0.05 to each.
                Assert.True(
                    MathF.Abs(at.X) < 7.7f && MathF.Abs(at.Z) < 7.7f && at.Y is > -0.05f and < 8.25f,
                    $"round {round} tick {i}: {at}"
                );
            }
        }
    }

    /// <summary>However crooked the corner that it pushes into, the character comes to rest there and doesn't
    /// tremble.</summary>
    [Fact]
    public void Rests_where_it_cannot_go_on()
    {
        foreach (var seed in new[] { 5, 6, 11, 17, 29 })
        {
            var random = new Random(seed);
            var course = Cage(random);
            for (var round = 0; round < 12; round++)
            {
                var wish = Any(random, 0) * random.Next(2, 13);
                // Three seconds of pushing the same way, to get into a corner before the measuring
                // starts.
                course.Run(180, wish);
                var start = course.Position;
                var last = course.Position;
                var distance = 0f;
                for (var i = 0; i < 30; i++)
                {
                    course.Run(wish);
                    distance += Vector3.Distance(last, course.Position);
                    last = course.Position;
                }
                // Compares the way covered with the distance gained. Resting covers almost nothing
                // and sliding on gains about what it covers, so both pass; trembling covers a lot
                // and gains little.
                Assert.True(
                    distance < 0.05f || distance < 3 * Vector3.Distance(start, last),
                    $"seed {seed} round {round}: {distance} m on the spot at {last}"
                );
            }
        }
    }

    [Theory, InlineData(3), InlineData(20), InlineData(60)]
    public void A_moving_wall_pushes(float speed)
    {
        // At 60 the wall moves 1 per tick, twice its thickness of 0.5, so it could jump over the
        // character if only its end pose counted.
        RigidTransform At(int tick) => new(Quaternion.Identity, new Vector3(0, 1.1f, tick * speed / 60 - 20));
        var course = OnFloor(true, new Vector3(0.3f, 0.1f, 0))
            .WithPlatform(Collider.Box(new BoxGeometry(Vector3.Zero, new Vector3(4, 2, 0.5f))), At);
        while (At(course.Tick).pos.Z < 15)
            course.Run(Vector3.Zero);
        // Half the wall, 0.25, the radius, 0.35, and the gap of about 0.01 make 0.61.
        Assert.Equal(At(course.Tick).pos.Z + 0.61f, course.Position.Z, 0.01f);
        Assert.InRange(course.Position.Y, 0, 0.05f);
    }

    [Fact]
    public void Pushes_a_loose_ball_and_stands_on_a_crate()
    {
        var course = OnFloor(true, new Vector3(0, 0.1f, -3))
            .WithLoose(
                Collider.Sphere(new SphereGeometry(Vector3.Zero, 0.5f)),
                new Vector3(0, 0.51f, 0),
                0.5f,
                out var ball
            );
        course.Run(90, Ahead);
        // The ball must be ahead by more than its own radius, and the character must have got past
        // Z 2, so it was neither stopped by the ball nor walked through it.
        Assert.True(ball().Z > course.Position.Z + 0.5f && course.Position.Z > 2, $"{ball()} {course.Position}");

        course = OnFloor(true, new Vector3(0, 1.5f, 0))
            .WithLoose(
                Collider.Box(new BoxGeometry(Vector3.Zero, Vector3.One)),
                new Vector3(0, 0.6f, 0),
                0.5f,
                out var crate
            );
        course.Run(300, Vector3.Zero);
        Assert.True(course.Body.IsGrounded);
        // A crate of size 1 resting on the floor has its middle at 0.5 and its top at 1, so the
        // character neither presses it into the floor nor sinks into it.
        Assert.Equal(0.5f, crate().Y, 0.02f);
        Assert.Equal(1, course.Position.Y, 0.04f);
    }

    [Fact]
    public void Leaves_a_ledge_level()
    {
        var course = OnFloor(false, new Vector3(0, 2.1f, -1.5f)).WithBox(new Vector3(4, 2, 4), new Vector3(0, 1, -2));
        course.Run(10, Vector3.Zero);
        while (course.Body.IsGrounded)
            course.Run(Ahead);
        // The ledge ends at Z 0. At 0.25 beyond it, following the round bottom of the capsule over
        // the edge would already cost 0.1 of height, which the next check rules out. One tick of
        // falling costs less than 0.01.
        Assert.InRange(course.Position.Z, 0, 0.25f);
        Assert.Equal(2, course.Position.Y, 0.02f);
        Assert.Equal(6, course.Body.RelativeVelocity.Z, 0.1f);
    }

    /// <summary>A client goes back some ticks and simulates them again; the same must come out, to the last
    /// bit.</summary>
    [Fact]
    public void Replayed_ticks_end_alike()
    {
        var course = OnFloor(true, new Vector3(0, 0.5f, -1))
            .WithBox(new Vector3(6, 2, 2), new Vector3(3, 0, 5), 20)
            .WithPlatform(
                Collider.Box(new BoxGeometry(Vector3.Zero, new Vector3(3, 0.2f, 3))),
                tick => new RigidTransform(
                    Quaternion.CreateFromAxisAngle(Vector3.UnitY, tick * 0.02f),
                    new Vector3(0, 0.1f + 0.1f * MathF.Sin(tick * 0.05f), 0)
                )
            );
        course.Run(20, Vector3.Zero);
        var back = course.Remember();
        var first = new List<Vector3>();
        for (var i = 0; i < 120; i++)
        {
            Play(i);
            first.Add(course.Position);
        }
        // Makes sure that the run climbed or jumped at all; otherwise the comparison would prove
        // little.
        Assert.Contains(first, at => at.Y > 1);
        back();
        for (var i = 0; i < 120; i++)
        {
            Play(i);
            // Compared without a tolerance: a small difference would grow with each further tick.
            Assert.Equal(first[i], course.Position);
        }

        // Rides the platform for 40 ticks, then walks off and jumps at 49 and 99. It depends on i
        // alone, so both runs get the same input.
        void Play(int i) =>
            course.Run(i < 40 ? Vector3.Zero : new Vector3(1, i % 50 == 49 ? 8 : 0, 5), jump: i % 50 == 49);
    }
}
