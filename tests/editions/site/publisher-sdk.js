// Stands in for the SDK of the publisher's site: pays at the local till, and writes down what it was asked.
window.sdkCalls = [];
window.PublisherPageSdk = class {
  pay({ order_no, actor_id }) {
    sdkCalls.push("pay");
    fetch(`/till?uid=${actor_id}&order=${order_no}`);
  }
  log(_role, moment) {
    sdkCalls.push(moment);
  }
};
