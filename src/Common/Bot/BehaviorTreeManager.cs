using Engine.Hosting;
using Engine.Navigation;
using Engine.Trees;

namespace Pexa.Common.Bot;

/// <summary>Singleton that holds the bots of a world: their behaviour trees, a snapshot of the world in this tick, and
/// what they decide to do in it.</summary>
public sealed partial class BehaviorTreeManager : IComponent
{
    /// <summary>A character that can be hit at present.</summary>
    public readonly record struct VincibleCharacter(Entity Entity, Vector3 Position);

    readonly World _world;
    readonly BotContent _content;
    readonly List<PathGraphLink> _dynamicGraphLinks = [];
    GraphSceneBehaviour? _graphOfDynamicLinks;
    int _botsMade;

    public BehaviorTreeManager(World world, BotContent content)
    {
        _world = world;
        _content = content;
        Random = new XorShift(world.NewSeed());
        Pathfinder = new Pathfinder(this);
        var gravity = world.TrySingleton(out PhysicsStep rules) ? rules.Gravity : new PhysicsStep().Gravity;
        DiveLength = ExpectedJumpLength(content.DiveVelocity, gravity);
    }

    /// <summary>The bots in the order in which they joined. A bot with an even index runs in even ticks, one with an
    /// odd index in odd ticks.</summary>
    public List<BotId> ActiveBehaviors { get; } = [];
    public IBotRatingProvider RatingProvider { get; set; } = new ProdBotRatingProvider();
    public Pathfinder Pathfinder { get; }
    public BotContent Content => _content;

    /// <summary>Random numbers for the bots' decisions.</summary>
    public XorShift Random;

    /// <summary>Length of a dive in metres.</summary>
    public float DiveLength { get; }

    /// <summary>Time of the match in seconds. It follows from the ticks alone, so that the same seed gives the same match
    /// however long the program has run before it.</summary>
    public float Time => (float)_world.Singleton<NetworkTime>().ElapsedNetworkTime;

    public NavMeshes Ground => _ground ??= _world.Singleton<NavMeshes>();
    NavMeshes? _ground;

    /// <summary>The links between the islands of the level's navigation mesh; null until they have been
    /// loaded.</summary>
    public GraphSceneBehaviour? NavigationLinks
    {
        get
        {
            var graph = _world.TrySingleton<BotNavigationProviderComponent>(out var provider) ? provider.Graph : null;
            if (graph == _graphOfDynamicLinks)
                return graph;

            // The map has changed, so whatever was cached about the old one is wrong.
            _graphOfDynamicLinks = graph;
            Pathfinder.Forget();
            _dynamicGraphLinks.Clear();
            if (graph != null)
                _dynamicGraphLinks.AddRange(graph.Graph.Where(GraphHelper.IsValidDynamicGraphLink));
            return graph;
        }
    }

    /// <summary>The links that are only usable at times, such as a moving platform.</summary>
    public IReadOnlyList<PathGraphLink>? DynamicGraphLinks => NavigationLinks == null ? null : _dynamicGraphLinks;

    public BotId GetOrInstantiateBot(Entity player)
    {
        foreach (var known in ActiveBehaviors)
            if (known.PlayerEntity == player)
                return known;
        var bot = new BotId { PlayerEntity = player, Number = _botsMade++ };
        bot.BehaviorTree = _content.Trees.Make(BotContent.MainTree, new BotMind(this, bot));
        ActiveBehaviors.Add(bot);
        Log.Info($"[Bot] {DebStr(player)} added BotId");
        return bot;
    }

    public void DestroyBot(Entity player)
    {
        var index = ActiveBehaviors.FindIndex(bot => bot.PlayerEntity == player);
        if (index < 0)
            return;
        Log.Info($"[Bot] {DebStr(player)} is removed ");
        ActiveBehaviors.RemoveAt(index);
    }

    /// <summary>Runs the behaviour trees of those bots whose turn it is in this tick.</summary>
    public void RunTrees(uint tick)
    {
        for (var i = 0; i < ActiveBehaviors.Count; i++)
            if (ActiveBehaviors[i].IsActive && (i & 1) == (tick & 1))
                ActiveBehaviors[i].BehaviorTree.Tick();
    }

    public bool Exists(Entity entity) => _world.Exists(entity);

    /// <summary>Calculates the horizontal distance of a jump up to its highest point.</summary>
    public static float ExpectedJumpLength(Vector3 velocity, Vector3 gravity) =>
        velocity.Y <= 0 ? 0 : new Vector2(velocity.X, velocity.Z).Length() * (velocity.Y / gravity.Length());

    public static string DebStr(Entity entity) =>
        entity.IsNull ? "Entity.Null" : $"Entity({entity.Index}:{entity.Version})";
}

/// <summary>The owner of a behaviour tree, through which the tree's tasks reach their bot.</summary>
public sealed record BotMind(BehaviorTreeManager Manager, BotId Bot);
