/*
 * Runs behaviour trees read from JSON and checks the order in which their tasks start, get
 * interrupted and end. Tree writes the text and a small inner tree into a temporary folder and
 * makes the tree with the test as its owner. Say tasks reach back to that owner, write into its
 * log and take their outcome from its table, which a test can change between ticks.
 */
using Engine.Content;
using Engine.Trees;

namespace Engine.Tests;

public sealed class BehaviourTreeTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("trees").FullName;
    readonly List<string> log = [];

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Writes its name into the test's log, and ends as the test has set for that name.</summary>
    public sealed class Say : ActionTask
    {
        public string Name = "";
        /// <summary>
        /// A name in the JSON, as in "Times": "count", binds this to a variable of the tree;
        /// without one the task counts for itself.
        /// </summary>
        public SharedFloat Times = new();
        BehaviourTreeTests owner = null!;

        protected override void OnAwake() => owner = (BehaviourTreeTests)Tree.Owner;

        /// <summary>
        /// Runs for an interrupted task as well, which is how "end work" gets into the log.
        /// </summary>
        protected override void OnEnd() => owner.log.Add($"end {Name}");

        protected override Engine.Trees.TaskStatus OnUpdate()
        {
            owner.log.Add(Name);
            Times.Value++;
            return owner.outcomes.GetValueOrDefault(Name, Engine.Trees.TaskStatus.Success);
        }
    }

    readonly Dictionary<string, Engine.Trees.TaskStatus> outcomes = [];

    BehaviorTree Tree(string text)
    {
        File.WriteAllText(Path.Combine(folder, "tree.json"), text);
        File.WriteAllText(Path.Combine(folder, "inner.json"), """{ "Say": { "Name": "inner", "Times": "count" } }""");
        return new TreeLibrary(
            new ContentFolder(folder),
            ".",
            new AuthoredJson(),
            typeof(BehaviourTreeTests).Assembly
        ).Make("tree", this);
    }

    [Fact]
    public void An_earlier_task_takes_over_from_one_that_runs()
    {
        // Anew makes the selector begin with its first task on each tick, even while a later one
        // is running.
        var tree = Tree(
            """
            { "Selector": { "Anew": true, "Tasks": [
                { "Sequence": [ { "Say": { "Name": "alarm" } }, { "Tree": "inner" } ] },
                { "Invert": { "Say": { "Name": "work", "Times": "count" } } }
            ] } }
            """
        );
        outcomes["alarm"] = Engine.Trees.TaskStatus.Failure;
        outcomes["work"] = Engine.Trees.TaskStatus.Running;
        Assert.Equal(Engine.Trees.TaskStatus.Running, tree.Tick());
        outcomes["alarm"] = Engine.Trees.TaskStatus.Success;
        Assert.Equal(Engine.Trees.TaskStatus.Success, tree.Tick());
        // In the first tick the alarm fails and work keeps running. In the second the alarm and
        // the inner tree succeed, and only then is work ended.
        Assert.Equal(["alarm", "end alarm", "work", "alarm", "end alarm", "inner", "end inner", "end work"], log);
        // One count comes from work and one from the inner tree, so both share the variable. The
        // alarm names none and adds nothing.
        Assert.Equal(2, tree.Variable<SharedFloat>("count").Value);
    }

    [Fact]
    public void A_wrong_name_is_told_with_its_line()
    {
        var error = Assert.Throws<ContentException>(() => Tree("{ \"Sequence\": [\n \"Sai\" ] }"));
        Assert.Contains("(2,", error.Message);
        Assert.Contains("'Say'", error.Message);
    }
}
